import { type ComponentProps, type MouseEvent, useId, useLayoutEffect, useRef } from 'react'
import { cn } from './cn'
import { DescribedBy } from './described-by'
import { mergeRefs, passFocusToNextRow } from './restore-focus'
import { headingCellOf, useStackedRows } from './use-stacked-rows'

interface TableProps extends ComponentProps<'table'> {
  /**
   * Set it to false if users compare whole columns, such as in imported data: the table then scrolls sideways on
   * phones.
   */
  stacks?: boolean
}

/** A table. On phones each row becomes a block with the names of its columns, and its first text is the heading. */
export function Table({ stacks, className, ...props }: TableProps) {
  const table = useRef<HTMLTableElement>(null)
  const stacking = useStackedRows(table, stacks)
  return (
    <div className="relative w-full overflow-x-auto rounded-lg border border-border bg-surface">
      <table
        ref={table}
        className={cn('table-with-edge w-full caption-bottom text-sm', stacking, className)}
        {...props}
      />
    </div>
  )
}

export function TableHeader({ className, ...props }: ComponentProps<'thead'>) {
  return <thead className={cn('border-border border-b bg-background', className)} {...props} />
}

export function TableBody({ className, ...props }: ComponentProps<'tbody'>) {
  return <tbody className={cn('divide-y divide-border bg-surface', className)} {...props} />
}

/** `selected` highlights the row. A row with `onClick` also needs a link or a button inside it for keyboard users. */
export function TableRow({
  selected,
  ref,
  className,
  onClick,
  children,
  ...props
}: ComponentProps<'tr'> & { selected?: boolean }) {
  const row = useRef<HTMLTableRowElement>(null)
  const id = useId()
  useLayoutEffect(() => {
    const title = row.current && titleOf(row.current, id)
    if (title) title.id = id
  })
  return (
    <tr
      ref={mergeRefs(passFocusToNextRow, mergeRefs(row, ref))}
      data-selected={selected || undefined}
      className={cn(
        'quiet bg-inherit transition-colors [tbody_&]:hover:bg-muted [tbody_&]:data-selected:bg-brand-muted',
        onClick && 'cursor-pointer',
        className,
      )}
      onClick={onClick && ((event) => hasSelectedText(event) || onClick(event))}
      {...props}
    >
      <DescribedBy id={id}>{children}</DescribedBy>
    </tr>
  )
}

/** The element that describes the buttons of a row: the link in its heading, otherwise the whole heading. */
function titleOf(row: HTMLTableRowElement, id: string): Element | undefined {
  const heading = headingCellOf(row)
  const links = [...(heading?.querySelectorAll('a, button') ?? [])]
  return links.find((link) => link.textContent?.trim() && (!link.id || link.id === id)) ?? heading
}

/** Selecting text ends with a click as well, which must not open the row. */
function hasSelectedText({ currentTarget }: MouseEvent): boolean {
  const selection = getSelection()
  return selection?.isCollapsed === false && selection.containsNode(currentTarget, true)
}

interface TableHeadProps extends ComponentProps<'th'> {
  /** For the column of the `TableActions`. */
  actions?: boolean
}

export function TableHead({ actions, className, ...props }: TableHeadProps) {
  return (
    <th
      className={cn(
        'h-8 whitespace-nowrap px-3 text-left align-middle font-medium text-muted-foreground text-xs',
        actions && [PINNED, 'text-right'],
        className,
      )}
      {...props}
    />
  )
}

interface TableCellProps extends ComponentProps<'td'> {
  /** The cell that identifies the row, and is its heading on phones. By default it is the first cell with text. */
  main?: boolean
}

export function TableCell({ main, className, onClick, ...props }: TableCellProps) {
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users have a link or a button inside
    <td
      data-main={main ? '' : undefined}
      className={cn('h-10 px-3 py-1.5 align-middle', className)}
      onClick={onClick && ((event) => hasSelectedText(event) || onClick(event))}
      {...props}
    />
  )
}

/**
 * The actions of a row, in its last cell. They stay visible while a wide table is scrolled sideways. A click next to
 * the buttons doesn't open the row.
 */
export function TableActions({ className, children, ...props }: ComponentProps<'td'>) {
  return (
    <TableCell
      className={cn(PINNED, 'w-px cursor-auto', className)}
      onClick={(event) => event.stopPropagation()}
      {...props}
    >
      <div className="-mx-1 flex items-center justify-end gap-0.5">{children}</div>
    </TableCell>
  )
}

const PINNED = 'sticky right-0 z-1 bg-inherit shadow-[inset_1px_0_var(--column-edge)]'
