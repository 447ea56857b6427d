import './table.css'
import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { cn } from './cn'

interface TableProps extends ComponentProps<'table'> {
  /** False where people compare whole columns, such as data they brought: then it scrolls sideways on a phone. */
  stacks?: boolean
}

/** On a phone each row becomes a block that names its columns, the first cell being its heading. */
export function Table({ stacks = true, className, ...props }: TableProps) {
  const table = useRef<HTMLTableElement>(null)
  const isStacked = useIsNarrowScreen() && stacks
  useLayoutEffect(() => {
    if (!isStacked || !table.current) return
    const nameCells = () => table.current && nameCellsOf(table.current)
    nameCells()
    const rows = new MutationObserver(nameCells)
    rows.observe(table.current, { childList: true, characterData: true, subtree: true })
    return () => rows.disconnect()
  }, [isStacked])

  return (
    <div className="relative w-full overflow-x-auto rounded-lg border border-border bg-surface">
      <table
        ref={table}
        className={cn('w-full caption-bottom text-sm', stacks && 'table-stacks', className)}
        {...props}
      />
    </div>
  )
}

/** Gives each cell the name of its column, for the style sheet to show. */
function nameCellsOf(table: HTMLTableElement) {
  const names = [...(table.tHead?.rows[0]?.cells ?? [])].map((head) =>
    head.querySelector('.sr-only') ? '' : (head.textContent ?? '').trim(),
  )
  for (const row of [...table.tBodies].flatMap((body) => [...body.rows])) {
    // A row of one cell across all columns speaks for itself.
    if (row.cells.length !== names.length) continue
    for (const [index, cell] of [...row.cells].entries()) {
      if (names[index]) cell.dataset.column = names[index]
    }
  }
}

export function TableHeader({ className, ...props }: ComponentProps<'thead'>) {
  return <thead className={cn('border-border border-b bg-background', className)} {...props} />
}

export function TableBody({ className, ...props }: ComponentProps<'tbody'>) {
  return <tbody className={cn('divide-y divide-border', className)} {...props} />
}

/** `selected` marks the row; one that reacts to clicks also needs a link or button inside for the keyboard. */
export function TableRow({ selected, className, ...props }: ComponentProps<'tr'> & { selected?: boolean }) {
  return (
    <tr
      data-selected={selected || undefined}
      className={cn(
        'transition-colors [tbody_&]:hover:bg-muted [tbody_&]:data-selected:bg-brand-muted',
        props.onClick && 'cursor-pointer',
        className,
      )}
      {...props}
    />
  )
}

export function TableHead({ className, ...props }: ComponentProps<'th'>) {
  return (
    <th
      className={cn(
        'h-8 whitespace-nowrap px-3 text-left align-middle font-medium text-muted-foreground text-xs',
        className,
      )}
      {...props}
    />
  )
}

export function TableCell({ className, ...props }: ComponentProps<'td'>) {
  return <td className={cn('h-10 px-3 py-1.5 align-middle', className)} {...props} />
}
