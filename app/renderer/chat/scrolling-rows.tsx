import { useVirtualizer } from '@tanstack/react-virtual'
import { ArrowDown } from 'lucide-react'
import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { OlderMessages, type OlderMessagesProps } from './timeline/older-messages'
import { NEAR_END, type OnGrowth, useAutoScroll } from './timeline/use-auto-scroll'
import { useNewArrivals } from './timeline/use-new-arrivals'
import './scrolling-rows.css'

interface ScrollingRowsProps<Item extends { id: string }> {
  items: Item[]
  /** A first guess in pixels, which holds until the row is seen. */
  estimateHeight: (item: Item) => number
  /** Raised to bring the view to the newest row. */
  scrollTrigger?: number
  older: Omit<OlderMessagesProps, 'scroller'>
  /** For rows that grow by themselves, without new items. */
  onGrowth?: OnGrowth
  /** Draws one row. */
  children: (item: Item) => ReactNode
}

/**
 * The messages of one conversation, of which only those around the view exist. It opens at the newest one. A reader at
 * the end stays there while more arrives; elsewhere what is being read keeps its place, whatever comes above or below
 * it. Another conversation needs another instance.
 */
export function ScrollingRows<Item extends { id: string }>(props: ScrollingRowsProps<Item>) {
  const { items, estimateHeight } = props
  // Made here, where they only change with the rows: the list measures everything anew for other functions.
  const idAt = (index: number) => items[index]?.id ?? index
  const heightAt = (index: number) => estimateHeight(items[index] as Item)
  return <VirtualRows idAt={idAt} heightAt={heightAt} {...props} />
}

interface VirtualRowsProps<Item extends { id: string }> extends ScrollingRowsProps<Item> {
  idAt: (index: number) => string | number
  heightAt: (index: number) => number
}

function VirtualRows<Item extends { id: string }>(props: VirtualRowsProps<Item>) {
  // The list is one object that changes in itself, which the compiler can't see.
  'use no memo'
  const { items, idAt, heightAt, scrollTrigger = 0, older, onGrowth, children } = props
  const { t } = useTexts('chat')
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: idAt,
    estimateSize: heightAt,
    initialOffset: (instance) => instance.getTotalSize(),
    // About the height, so that the first rows are drawn in the first, interruptible pass, not in a second one at once.
    initialRect: { width: 0, height: window.innerHeight * 0.8 },
    gap: 20,
    paddingStart: older.hasMore ? 56 : 20,
    paddingEnd: 20,
    overscan: useOverscan(),
    anchorTo: 'end',
    followOnAppend: true,
    scrollEndThreshold: NEAR_END - 1,
    directDomUpdates: true,
    directDomUpdatesMode: 'position',
  })
  const { onScroll, scrollToBottom } = useAutoScroll(list, scrollTrigger, onGrowth)
  const { isNew, forgetNew } = useNewArrivals(items)

  return (
    <div className="relative min-h-0 flex-1">
      <section
        ref={scroller}
        aria-label={t('timeline.messages')}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
        tabIndex={0}
        onScroll={onScroll}
        className="timeline-scroller"
      >
        <div ref={list.containerRef} className="relative">
          <OlderMessages scroller={scroller} {...older} />
          {list.getVirtualItems().map(({ key, index }) => {
            const item = items[index]
            return (
              item && (
                <div key={key} ref={list.measureElement} data-index={index} className="absolute inset-x-0">
                  <div
                    className={cn('mx-auto max-w-3xl px-4', isNew(item.id) && 'timeline-arrival')}
                    onAnimationEnd={(event) => event.target === event.currentTarget && forgetNew()}
                  >
                    {children(item)}
                  </div>
                </div>
              )
            )
          })}
        </div>
      </section>
      {!list.isScrolling && list.scrollElement && !list.isAtEnd(400) && (
        <IconButton
          variant="outline"
          label={t('timeline.scrollToNewest')}
          // In a low window it would cover the middle of each line.
          className="absolute bottom-3 rounded-full shadow-md not-tall:right-1 tall:left-1/2 tall:-translate-x-1/2"
          onClick={() => scrollToBottom()}
        >
          <ArrowDown />
        </IconButton>
      )}
    </div>
  )
}

/** First only what is in view, so that a conversation opens at once; the rows around it follow when there is time. */
function useOverscan(): number {
  const [overscan, setOverscan] = useState(0)
  useEffect(() => startTransition(() => setOverscan(4)), [])
  return overscan
}
