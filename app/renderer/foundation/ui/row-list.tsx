import { type ComponentProps, type ReactNode, useId } from 'react'
import { Link } from 'react-router'
import { cn } from './cn'
import { DescribedBy } from './described-by'
import { passFocusToNextRow } from './restore-focus'

/** A list of `ListRow`s, with lines between them. */
export function RowList({ className, ...props }: ComponentProps<'ul'>) {
  return (
    <ul
      className={cn(
        '@container/rows w-full divide-y divide-border overflow-hidden rounded-lg border border-border bg-surface',
        className,
      )}
      {...props}
    />
  )
}

interface ListRowProps {
  /**
   * A click on the row opens a path (`to`) or something on this screen (`onOpen`). Without either, it isn't clickable.
   */
  to?: string
  onOpen?: () => void
  /** The accessible label of the row's link or button, if the title alone isn't clear. */
  openLabel?: string
  /** A picture or an icon, 20 to 32 px. */
  icon?: ReactNode
  title: ReactNode
  /** A second line of small text. */
  details?: ReactNode
  /** The status of the record. Omit it if all is well. */
  status?: ReactNode
  /** Numbers and times, aligned at the right. */
  facts?: ReactNode
  /** `RowActions`, a switch or a single button. Clicking them doesn't open the row. */
  actions?: ReactNode
  /** The record is open next to the list. */
  selected?: boolean
  /**
   * Use `div` in a list that renders its own items, such as `VirtualList`. Its container needs the class
   * `@container/rows`.
   */
  as?: 'li' | 'div'
  /** For example a background colour, if the row needs attention. */
  className?: string
}

/**
 * One record in a list. The whole row can be clicked. In narrow lists the status and the facts are below the title, and
 * so are actions that don't fit next to it.
 */
export function ListRow(props: ListRowProps) {
  const {
    to,
    onOpen,
    openLabel,
    icon,
    title,
    details,
    status,
    facts,
    actions,
    selected,
    className,
    as: Row = 'li',
  } = props
  // The link or button covers the whole row, below the controls that have a click handler of their own.
  const cover = 'text-left outline-offset-[-2px] after:absolute after:inset-0'
  const heading = 'truncate font-medium text-sm @max-xl/rows:wrap-anywhere @max-xl/rows:whitespace-normal'
  const current = selected ? 'page' : undefined
  const id = useId()
  const name = <span id={id}>{title}</span>
  return (
    <Row
      ref={passFocusToNextRow}
      data-selected={selected || undefined}
      className={cn(
        'quiet relative flex min-h-11 items-center gap-3 px-3 py-2 transition-colors data-selected:bg-brand-muted',
        (to || onOpen) && 'hover:bg-muted',
        className,
      )}
    >
      {icon && (
        <span className="flex shrink-0 text-muted-foreground @max-xl/rows:self-start @max-xl/rows:pt-0.5 [&>svg]:size-4">
          {icon}
        </span>
      )}
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-1.5">
        <div className="flex min-w-0 flex-1 basis-40 items-center gap-x-3 gap-y-1 @max-xl/rows:flex-col @max-xl/rows:items-start">
          <div className="flex min-w-0 max-w-full flex-1 flex-col">
            {to ? (
              <Link to={to} aria-label={openLabel} aria-current={current} className={cn(heading, cover)}>
                {name}
              </Link>
            ) : onOpen ? (
              <button
                type="button"
                data-opens-row
                aria-label={openLabel}
                aria-current={current}
                onClick={onOpen}
                className={cn(heading, cover)}
              >
                {name}
              </button>
            ) : (
              <span className={heading}>{name}</span>
            )}
            {details && (
              <span className="wrap-anywhere flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground text-xs">
                {details}
              </span>
            )}
          </div>
          {(status || facts) && (
            <div className="flex shrink-0 items-center gap-3 text-muted-foreground text-xs tabular-nums @max-xl/rows:max-w-full @max-xl/rows:flex-wrap @max-xl/rows:gap-y-1">
              {status}
              {facts}
            </div>
          )}
        </div>
        {actions && (
          <div className="relative z-10 -my-1.5 -mr-1 ml-auto flex max-w-full shrink-0 flex-wrap items-center justify-end gap-0.5 @max-xl/rows:my-0">
            <DescribedBy id={id} text={typeof title === 'string' ? title : undefined}>
              {actions}
            </DescribedBy>
          </div>
        )}
      </div>
    </Row>
  )
}
