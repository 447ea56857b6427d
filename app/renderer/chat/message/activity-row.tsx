import { ChevronDown } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { cn } from '@/foundation/ui/cn'

interface ActivityRowProps {
  icon: ReactNode
  /** The colours of the icon's tile. Completed rows have none. */
  iconClassName?: string
  isDone?: boolean
  title: string
  subtitle?: string
  badge: ReactNode
  /** Without a border, for rows inside a card. */
  compact?: boolean
  /** The details, rendered when the row is expanded. Without them it can't be expanded. */
  children?: ReactNode
}

/** One action of an agent, as a row that expands to show its details. */
export function ActivityRow(props: ActivityRowProps) {
  const { icon, iconClassName, isDone, title, subtitle, badge, compact, children } = props
  const [isWanted, setIsWanted] = useState(false)
  const detailId = useId()
  const canOpen = Boolean(children)
  const isOpen = isWanted && canOpen
  return (
    <div className={cn(!compact && 'rounded-lg border border-border bg-surface shadow-sm')}>
      <button
        type="button"
        disabled={!canOpen}
        aria-expanded={canOpen ? isOpen : undefined}
        aria-controls={isOpen ? detailId : undefined}
        onClick={() => setIsWanted(!isWanted)}
        className={cn(
          'flex min-h-11 w-full items-center gap-2.5 rounded-lg px-3 py-2 text-left focus-visible:-outline-offset-2 enabled:hover:bg-muted/60',
          isDone && 'min-h-9 py-1.5 pointer-coarse:min-h-11',
        )}
      >
        <span
          className={cn(
            'flex shrink-0 items-center justify-center rounded-md [&_svg]:size-3.5',
            isDone ? 'w-7 text-muted-foreground' : ['size-7', iconClassName],
          )}
        >
          {icon}
        </span>
        <span className={cn('min-w-0 flex-1', isDone && 'flex flex-wrap items-baseline gap-x-2')}>
          <span className={cn('wrap-anywhere line-clamp-2 text-sm', !isDone && 'font-medium')}>{title}</span>
          {subtitle && <span className="block min-w-0 truncate text-muted-foreground text-xs">{subtitle}</span>}
        </span>
        {badge}
        {canOpen && (
          <ChevronDown
            aria-hidden
            className={cn('size-4 shrink-0 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
          />
        )}
      </button>
      {isOpen && (
        <div id={detailId} className="flex flex-col gap-3 px-3 pt-1 pb-3 sm:pl-12.5">
          {children}
        </div>
      )}
    </div>
  )
}

/** An unobtrusive label for completed actions. */
export function DoneMark({ children }: { children: ReactNode }) {
  return <span className="shrink-0 text-muted-foreground text-xs">{children}</span>
}
