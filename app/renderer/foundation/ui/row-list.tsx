import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'
import { cn } from './cn'

/** The frame of a list: rows between hairlines. */
export function RowList({ className, ...props }: ComponentProps<'ul'>) {
  return (
    <ul
      className={cn('divide-y divide-border overflow-hidden rounded-lg border border-border bg-surface', className)}
      {...props}
    />
  )
}

interface ListRowProps {
  /** What the row opens: an address, or something on this screen. A row without either is only read. */
  to?: string
  onOpen?: () => void
  /** What opening it is called, where the title alone says too little. */
  openLabel?: string
  /** A picture or an icon, 20 to 32 px. */
  icon?: ReactNode
  title: ReactNode
  /** A second line, of small print. */
  details?: ReactNode
  /** How it is, in the one place for it. Left out when all is well. */
  status?: ReactNode
  /** Figures and times, which line up at the right. */
  facts?: ReactNode
  /** Quiet buttons and switches; they don't open the row. */
  actions?: ReactNode
  selected?: boolean
  /** A tint, for a row that needs somebody. */
  className?: string
}

/** One record in a list. The whole row opens it; on a phone status, facts and actions wrap below the title. */
export function ListRow(props: ListRowProps) {
  const { to, onOpen, openLabel, icon, title, details, status, facts, actions, selected, className } = props
  // The link or button covers the row, under the controls that have a click of their own.
  const cover = 'truncate text-left font-medium text-sm outline-offset-[-2px] after:absolute after:inset-0'
  return (
    <li
      data-selected={selected || undefined}
      className={cn(
        'relative flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 px-3 py-2 transition-colors data-selected:bg-brand-muted',
        (to || onOpen) && 'hover:bg-muted',
        className,
      )}
    >
      {icon && <span className="flex shrink-0 text-muted-foreground [&>svg]:size-4">{icon}</span>}
      <div className="flex min-w-0 flex-1 basis-48 flex-col">
        {to ? (
          <Link to={to} aria-label={openLabel} className={cover}>
            {title}
          </Link>
        ) : onOpen ? (
          <button type="button" aria-label={openLabel} onClick={onOpen} className={cover}>
            {title}
          </button>
        ) : (
          <span className="truncate font-medium text-sm">{title}</span>
        )}
        {details && (
          <span className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground text-xs">
            {details}
          </span>
        )}
      </div>
      {status}
      {facts && (
        <span className="flex shrink-0 items-center gap-3 text-muted-foreground text-xs tabular-nums">{facts}</span>
      )}
      {actions && (
        <div className="relative z-10 -mr-1 flex items-center gap-0.5 text-muted-foreground sm:-my-1">{actions}</div>
      )}
    </li>
  )
}
