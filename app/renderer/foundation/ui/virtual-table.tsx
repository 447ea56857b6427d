import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual'
import { type ComponentProps, type CSSProperties, type ReactNode, useRef } from 'react'
import { useIsTouchLayout } from '@/foundation/hooks/use-is-narrow-screen'
import { cn } from './cn'
import { useStackedRows } from './use-stacked-rows'

/** The props that each row has to pass to its `TableRow`. With them the table positions and measures the row. */
export type VirtualRowProps = Pick<ComponentProps<'tr'>, 'ref' | 'aria-rowindex'> & { 'data-index': number }

interface VirtualTableProps<Item> {
  items: readonly Item[]
  getItemKey: (item: Item) => string
  /** In pixels. */
  rowHeight: number
  /**
   * All rows have exactly this height, except on touch devices and while they are stacked. Otherwise each row is
   * measured once it is rendered, which costs a layout.
   */
  isFixed?: boolean
  /** The width of each column in pixels. Wider tables distribute the remaining space. */
  columns: readonly number[]
  /**
   * The number of buttons side by side in the last column. On touch devices, where buttons are larger, the column is
   * wider.
   */
  actions?: number
  /** The keys of items that stay rendered while they are out of view, because the user is editing them. */
  keptKeys?: readonly string[]
  /** The header row. */
  header: ReactNode
  /** The class of the scroll container. It has to set the height. */
  className?: string
  /** Renders one item. */
  children: (item: Item, row: VirtualRowProps) => ReactNode
}

/** A `Table` for hundreds of rows: only the rows near the visible area are rendered, and the header is sticky. */
export function VirtualTable<Item>(props: VirtualTableProps<Item>) {
  // The virtualizer is mutated, which the React Compiler can't detect.
  'use no memo'
  const {
    items,
    getItemKey,
    rowHeight,
    isFixed,
    columns,
    actions = 0,
    keptKeys = [],
    header,
    className,
    children,
  } = props
  const scroller = useRef<HTMLDivElement>(null)
  const table = useRef<HTMLTableElement>(null)
  const stacking = useStackedRows(table)
  const isStacked = stacking !== undefined
  const isMeasured = useIsTouchLayout() || isStacked || !isFixed
  const keptIndexes = () =>
    keptKeys.map((key) => items.findIndex((item) => getItemKey(item) === key)).filter((index) => index >= 0)
  const rows = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    // Measured heights are cached by key. Those of stacked rows would be wrong after the sidebar has been closed.
    getItemKey: (index) => `${isStacked} ${items[index] === undefined ? index : getItemKey(items[index])}`,
    estimateSize: () => rowHeight,
    overscan: 4,
    rangeExtractor(range) {
      return [...new Set([...defaultRangeExtractor(range), ...keptIndexes()])].sort((a, b) => a - b)
    },
  })
  const visible = rows.getVirtualItems()
  // In a hidden tab the container has no height, so no row is visible. The edited rows stay rendered.
  const shown = visible.length > 0 ? visible : keptIndexes().flatMap((index) => rows.measurementsCache[index] ?? [])
  const extra = `${actions} * (var(--control) - 2rem)`
  return (
    <div
      ref={scroller}
      className={cn(
        // On phones the content above would leave no room for the table, so the page scrolls too.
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
            '--columns-width': `calc(${columns.reduce((sum, width) => sum + width, 0)}px + ${extra})`,
          } as CSSProperties
        }
      >
        <colgroup>
          {columns.map((width, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: columns have no id, and their order doesn't change
            <col key={index} style={{ width: index === columns.length - 1 ? `calc(${width}px + ${extra})` : width }} />
          ))}
        </colgroup>
        <thead className="sticky top-0 z-10 bg-background shadow-[0_1px_var(--border)]">{header}</thead>
        <tbody className="bg-surface [&>tr+tr]:border-border [&>tr+tr]:border-t">
          {shown.flatMap(({ index, start }, position) => {
            const item = items[index]
            if (item === undefined) return []
            const above = start - (shown[position - 1]?.end ?? 0)
            const ref = isMeasured ? rows.measureElement : undefined
            return [
              above > 0 && <Gap key={position ? 'between' : 'above'} height={above} />,
              children(item, { ref, 'data-index': index, 'aria-rowindex': index + 2 }),
            ]
          })}
          <Gap height={rows.getTotalSize() - (shown.at(-1)?.end ?? 0)} />
        </tbody>
      </table>
    </div>
  )
}

/** Takes the space of rows that aren't rendered. */
function Gap({ height }: { height: number }) {
  return height > 0 && <tr aria-hidden style={{ height }} />
}
