import { useVirtualizer } from '@tanstack/react-virtual'
import { ArrowDown } from 'lucide-react'
import { type ReactNode, startTransition, useEffect, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { OlderMessages, type OlderMessagesProps } from './timeline/older-messages'
import { NEAR_END, type OnGrowth, useAutoScroll } from './timeline/use-auto-scroll'
import { useNewArrivals } from './timeline/use-new-arrivals'
import './virtual-messages.css'

interface VirtualMessagesProps<Item extends { id: string }> {
  items: Item[]
  /** An estimate in pixels, used until the row is measured. */
  estimateHeight: (item: Item) => number
  /** Increment it to scroll to the newest row. */
  scrollTrigger?: number
  older: Omit<OlderMessagesProps, 'scroller'>
  /** For rows that grow while `items` stays the same, such as a streaming answer. */
  onGrowth?: OnGrowth
  /** Renders one row. */
  children: (item: Item) => ReactNode
}

/**
 * The virtualized message list of one conversation. It opens at the newest message. A user at the end stays there as
 * messages arrive; elsewhere the visible rows keep their position, whatever is added above or below them. Use the
 * conversation's key as `key`, since each conversation needs its own instance.
 */
export function VirtualMessages<Item extends { id: string }>(props: VirtualMessagesProps<Item>) {
  const { items, estimateHeight } = props
  // Created here, where the React Compiler memoizes them: given new functions, the virtualizer measures all rows again.
  const idAt = (index: number) => items[index]?.id ?? index
  const heightAt = (index: number) => estimateHeight(items[index] as Item)
  return <VirtualRows idAt={idAt} heightAt={heightAt} {...props} />
}

interface VirtualRowsProps<Item extends { id: string }> extends VirtualMessagesProps<Item> {
  idAt: (index: number) => string | number
  heightAt: (index: number) => number
}

function VirtualRows<Item extends { id: string }>(props: VirtualRowsProps<Item>) {
  // The virtualizer is mutable, so the React Compiler would memoize outdated results.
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
    // Roughly the list's height. Otherwise the first rows would only appear in a second, synchronous render.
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
        // biome-ignore lint/a11y/noNoninteractiveTabindex: makes it scrollable by keyboard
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
          // If the viewport isn't high, a centred button would cover the text.
          className="absolute bottom-3 rounded-full shadow-md not-tall:right-1 tall:left-1/2 tall:-translate-x-1/2"
          onClick={() => scrollToBottom()}
        >
          <ArrowDown />
        </IconButton>
      )}
    </div>
  )
}

/** Renders only the visible rows at first, so that a conversation opens quickly. The rows around them follow. */
function useOverscan(): number {
  const [overscan, setOverscan] = useState(0)
  useEffect(() => startTransition(() => setOverscan(4)), [])
  return overscan
}
