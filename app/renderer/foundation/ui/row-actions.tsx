import { Ellipsis, type LucideIcon } from 'lucide-react'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { useTrackedClick } from './described-by'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from './dropdown-menu'
import { IconButton } from './icon-button'

export interface RowAction {
  label: string
  icon: LucideIcon
  /** The action. While a returned promise is pending, its button shows a spinner. */
  onSelect: () => unknown
  /** Disables the action, and is shown as the reason. */
  disabledReason?: string
  /** The action deletes something for good. */
  destructive?: boolean
}

interface RowActionsProps {
  /** The most used action first. Falsy entries are skipped: `canEdit && { … }`. */
  actions: (RowAction | false | null | undefined)[]
}

/** The actions of a row: icon buttons, or on phones a menu with their labels. */
export function RowActions({ actions }: RowActionsProps) {
  const isNarrow = useIsNarrowScreen()
  const offered = actions.filter((action) => !!action)
  if (isNarrow && offered.length > 1) return <ActionMenu actions={offered} />
  return offered.map(({ label, icon: Icon, onSelect, disabledReason }) => (
    <IconButton key={label} label={label} disabledReason={disabledReason} onClick={() => onSelect()}>
      <Icon />
    </IconButton>
  ))
}

function ActionMenu({ actions }: { actions: RowAction[] }) {
  const { t } = useTexts('common')
  const { isWaiting, waitFor } = usePendingPromise()
  const trackClick = useTrackedClick()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        render={<Button type="button" variant="ghost" size="icon" loading={isWaiting} aria-label={t('actions')} />}
      >
        <Ellipsis />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {actions.map(({ label, icon: Icon, onSelect, disabledReason, destructive }) => (
          <DropdownMenuItem
            key={label}
            variant={destructive ? 'destructive' : 'default'}
            disabled={!!disabledReason}
            onClick={() => waitFor(trackClick(onSelect))}
          >
            <Icon />
            <span className="min-w-0">
              {label}
              {disabledReason && <span className="block text-xs">{disabledReason}</span>}
            </span>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
