import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual'
import { type ComponentProps, type CSSProperties, type ReactNode, useRef } from 'react'
import { useIsForFingers } from '@/foundation/hooks/use-is-narrow-screen'
import { cn } from './cn'
import { useStackedRows } from './use-stacked-rows'

/** What each row passes on to its `TableRow`: by it the table knows the row's place and height. */
export type VirtualRowProps = Pick<ComponentProps<'tr'>, 'ref' | 'aria-rowindex'> & { 'data-index': number }

interface VirtualTableProps<Item> {
  items: readonly Item[]
  keyOf: (item: Item) => string
  /** In pixels. */
  rowHeight: number
  /** Every row is exactly so high, but for fingers. Otherwise each is measured once it shows, which costs a layout. */
  isFixed?: boolean
  /** Of each column, in pixels. What the frame is wider than all of them together is shared out. */
  columns: readonly number[]
  /** How many buttons stand side by side in the last column: it grows with them, which are larger for fingers. */
  actions?: number
  /** Of the items that stay drawn out of sight too, because somebody types in their rows. */
  keptKeys?: readonly string[]
  /** The row of headings. */
  header: ReactNode
  /** Of the frame, which scrolls both ways and whose height comes from the caller. */
  className?: string
  /** Draws one item. */
  children: (item: Item, row: VirtualRowProps) => ReactNode
}

/** A `Table` for hundreds of rows: only those around the view exist, and the headings stay in sight. */
export function VirtualTable<Item>(props: VirtualTableProps<Item>) {
  // The list of rows is one object that changes in itself, which the compiler can't see.
  'use no memo'
  const { items, keyOf, rowHeight, isFixed, columns, actions = 0, keptKeys = [], header, className, children } = props
  const scroller = useRef<HTMLDivElement>(null)
  const table = useRef<HTMLTableElement>(null)
  const stacking = useStackedRows(table)
  const isMeasured = useIsForFingers() || !isFixed
  const keptIndexes = () =>
    keptKeys.map((key) => items.findIndex((item) => keyOf(item) === key)).filter((index) => index >= 0)
  const rows = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => (items[index] === undefined ? index : keyOf(items[index])),
    estimateSize: () => rowHeight,
    overscan: 4,
    rangeExtractor(range) {
      return [...new Set([...defaultRangeExtractor(range), ...keptIndexes()])].sort((a, b) => a - b)
    },
  })
  const inSight = rows.getVirtualItems()
  // In a hidden tab the frame has no height, and no row is in sight.
  const shown = inSight.length > 0 ? inSight : keptIndexes().flatMap((index) => rows.measurementsCache[index] ?? [])
  const growth = `${actions} * (var(--control) - 2rem)`
  return (
    <div
      ref={scroller}
      className={cn(
        // On a phone what stands above it would leave it no room: there the screen scrolls too.
        'relative overflow-auto rounded-lg border border-border bg-surface max-md:min-h-[75dvh]',
        className,
      )}
    >
      <table
        ref={table}
        aria-rowcount={items.length + 1}
        className={cn('table-with-edge w-full min-w-(--columns-width) table-fixed text-sm', stacking)}
        style={
          {
            '--columns-width': `calc(${columns.reduce((sum, width) => sum + width, 0)}px + ${growth})`,
          } as CSSProperties
        }
      >
        <colgroup>
          {columns.map((width, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: columns have no other name, and stay
            <col key={index} style={{ width: index === columns.length - 1 ? `calc(${width}px + ${growth})` : width }} />
          ))}
        </colgroup>
        <thead className="sticky top-0 z-10 bg-background shadow-[0_1px_var(--border)]">{header}</thead>
        <tbody className="bg-surface [&>tr+tr]:border-border [&>tr+tr]:border-t">
          {shown.flatMap(({ index, start }, place) => {
            const item = items[index]
            if (item === undefined) return []
            const above = start - (shown[place - 1]?.end ?? 0)
            const ref = isMeasured ? rows.measureElement : undefined
            return [
              above > 0 && <Gap key={place ? 'between' : 'above'} height={above} />,
              children(item, { ref, 'data-index': index, 'aria-rowindex': index + 2 }),
            ]
          })}
          <Gap height={rows.getTotalSize() - (shown.at(-1)?.end ?? 0)} />
        </tbody>
      </table>
    </div>
  )
}

/** Stands for the rows that don't exist. */
function Gap({ height }: { height: number }) {
  return height > 0 && <tr aria-hidden style={{ height }} />
}
