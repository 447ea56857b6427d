import { measureElement, useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react'
import { cn } from './cn'

export interface VirtualListControls {
  /** Scrolls only as far as needed to show the item. */
  scrollToIndex: (index: number) => void
}

interface VirtualListProps<Item> {
  items: Item[]
  getItemKey: (item: Item) => string
  /** The estimated height in pixels. Each row is measured once it is rendered. */
  rowHeight: number
  /** The class of the scroll container. It has to set the height. */
  className?: string
  rowClassName?: string
  controls?: Ref<VirtualListControls>
  /** Renders one item. */
  children: (item: Item) => ReactNode
}

/** A list for thousands of items: only the rows near the visible area are rendered. */
export function VirtualList<Item>({
  items,
  getItemKey,
  rowHeight,
  className,
  rowClassName,
  controls,
  children,
}: VirtualListProps<Item>) {
  // The virtualizer is mutated, which the React Compiler can't detect.
  'use no memo'
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => (items[index] === undefined ? index : getItemKey(items[index])),
    estimateSize: () => rowHeight,
    overscan: 6,
    // Rows in a hidden list measure 0. With that height none of them would be rendered again.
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
