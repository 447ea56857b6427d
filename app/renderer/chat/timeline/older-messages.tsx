import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Spinner } from '@/foundation/ui/spinner'

export interface OlderMessagesProps {
  scroller: RefObject<HTMLElement | null>
  hasMore: boolean
  loadingOlder: boolean
  onLoadOlder: () => void
  /** The number of loaded messages. If a load doesn't change it, the load has failed. */
  messageCount: number
  /** Shown instead of the spinner until a retry succeeds. */
  failure?: ReactNode
}

const PAUSE_AFTER_FAILURE = 3000

/** Loads the next older page whenever the space above the first row comes near the visible area. */
export function OlderMessages(props: OlderMessagesProps) {
  const { scroller, hasMore, loadingOlder, onLoadOlder, messageCount, failure } = props
  const { t } = useTexts('chat')
  const sentinel = useRef<HTMLDivElement>(null)
  const countAtLastLoad = useRef(-1)
  const load = useEffectEvent(() => {
    countAtLastLoad.current = messageCount
    onLoadOlder()
  })
  const hasFailed = useEffectEvent(() => countAtLastLoad.current === messageCount)

  useEffect(() => {
    const element = sentinel.current
    if (!hasMore || loadingOlder || !element) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && load(), {
      root: scroller.current,
      rootMargin: '120px 0px 0px',
    })
    const timer = setTimeout(() => observer.observe(element), hasFailed() ? PAUSE_AFTER_FAILURE : 0)
    return () => {
      clearTimeout(timer)
      observer.disconnect()
    }
  }, [scroller, hasMore, loadingOlder])

  if (!hasMore) return null
  return (
    <div
      ref={sentinel}
      role="status"
      aria-label={failure ? undefined : t('timeline.loadingOlder')}
      aria-busy={loadingOlder}
      className="absolute inset-x-0 top-0 flex h-14 items-center justify-center"
    >
      {failure || (loadingOlder && <Spinner className="size-4" />)}
    </div>
  )
}
