import { measureElement, useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react'
import { cn } from './cn'

export interface VirtualListControls {
  /** Brings an item into view, by the shortest way. */
  scrollToIndex: (index: number) => void
}

interface VirtualListProps<Item> {
  items: Item[]
  keyOf: (item: Item) => string
  /** About, in pixels: each row is measured once it shows. */
  rowHeight: number
  /** Of the box that scrolls, whose height comes from the caller. */
  className?: string
  rowClassName?: string
  controls?: Ref<VirtualListControls>
  /** Draws one item. */
  children: (item: Item) => ReactNode
}

/** For lists of thousands: only the rows around the view exist. */
export function VirtualList<Item>({
  items,
  keyOf,
  rowHeight,
  className,
  rowClassName,
  controls,
  children,
}: VirtualListProps<Item>) {
  // The list is one object that changes in itself, which the compiler can't see.
  'use no memo'
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => (items[index] === undefined ? index : keyOf(items[index])),
    estimateSize: () => rowHeight,
    overscan: 6,
    // While the list is hidden, its rows have no height. Without any, none would be drawn again.
    measureElement: (...row) => measureElement(...row) || rowHeight,
  })
  useImperativeHandle(controls, () => ({ scrollToIndex: (index) => list.scrollToIndex(index) }), [list])
  return (
    <div ref={scroller} className={cn('overflow-y-auto', className)}>
      <ul className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ key, index, start }) => {
          const item = items[index]
          return (
            item !== undefined && (
              <li
                key={key}
                ref={list.measureElement}
                data-index={index}
                aria-setsize={items.length}
                aria-posinset={index + 1}
                className={cn('absolute inset-x-0', rowClassName)}
                style={{ top: start }}
              >
                {children(item)}
              </li>
            )
          )
        })}
      </ul>
    </div>
  )
}
