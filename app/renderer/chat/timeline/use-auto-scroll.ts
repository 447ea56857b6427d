import type { Virtualizer } from '@tanstack/react-virtual'
import { type UIEvent, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'

/** Users within this distance of the end, in pixels, count as being at the end. */
export const NEAR_END = 100

type List = Virtualizer<HTMLDivElement, Element>

/** Subscribes `follow` to anything that may grow. Returns the function that unsubscribes it. */
export type OnGrowth = (follow: () => void) => () => void

/** Scrolls a conversation to its end when it opens, after each sent message, and as it grows if the user is there. */
export function useAutoScroll(list: List, trigger: number, onGrowth?: OnGrowth) {
  // Refs, because a lost connection hides the screen and reruns its effects afterwards. That must not scroll the view.
  const followsEnd = useRef(true)
  const lastTrigger = useRef(trigger)
  const lastTop = useRef(0)

  /** Doesn't pull back a user who is just scrolling up. */
  const follow = useEffectEvent(() => {
    const isLeaving = list.isScrolling && list.scrollDirection === 'backward'
    if (followsEnd.current && !isLeaving && list.getDistanceFromEnd() > 1) list.scrollToEnd()
  })

  useLayoutEffect(() => {
    if (trigger !== lastTrigger.current) followsEnd.current = true
    lastTrigger.current = trigger
    follow()
  })
  useEffect(() => onGrowth?.(() => follow()), [onGrowth])
  // The list shrinks when the composer below it grows.
  useEffect(() => {
    if (!list.scrollElement) return
    const observer = new ResizeObserver(() => follow())
    observer.observe(list.scrollElement)
    return () => observer.disconnect()
  }, [list])

  return {
    onScroll: ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent) => {
      // The end also moves away when much content arrives at once. Only scrolling up means that the user left it.
      if (scrollHeight - scrollTop - clientHeight < NEAR_END) followsEnd.current = true
      else if (scrollTop < lastTop.current) followsEnd.current = false
      lastTop.current = scrollTop
    },
    scrollToBottom: () => {
      followsEnd.current = true
      list.scrollToEnd({ behavior: 'smooth' })
    },
  }
}
