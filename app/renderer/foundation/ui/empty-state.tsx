import { type ComponentType, type ReactNode, useEffect } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { announce } from './announcer'
import { Button } from './button'
import { cn } from './cn'

interface EmptyStateProps {
  /** An icon component: `icon={Inbox}`. */
  icon?: ComponentType<{ className?: string }>
  title: ReactNode
  description?: ReactNode
  action?: ReactNode
  /** Clears the search and the filters. Only pass it while they are active: then a button for it is shown. */
  onClear?: false | (() => void)
  className?: string
}

/** Replaces a list without rows. It tells whether the list is empty or just has no matches. */
export function EmptyState({ icon: Icon, title, action, onClear, className, ...props }: EmptyStateProps) {
  const { t } = useTexts('common')
  const description = props.description ?? (onClear && t('noMatch'))
  const nothingFound = onClear ? t('found', { count: 0 }) : undefined
  useEffect(() => {
    if (nothingFound) announce(nothingFound)
  }, [nothingFound])
  return (
    <div className={cn('flex flex-col items-center px-6 py-14 text-center', className)}>
      {Icon && (
        <div className="mb-4 flex size-11 items-center justify-center rounded-lg border border-border bg-surface text-muted-foreground">
          <Icon className="size-5" />
        </div>
      )}
      <p className="font-medium">{title}</p>
      {description && <p className="mt-1 max-w-sm text-balance text-muted-foreground text-sm">{description}</p>}
      {(action || onClear) && (
        <div className="mt-4 flex flex-wrap justify-center gap-2">
          {onClear && (
            <Button type="button" variant="outline" onClick={onClear}>
              {t('clearFilters')}
            </Button>
          )}
          {action}
        </div>
      )}
    </div>
  )
}
