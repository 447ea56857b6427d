import type { Virtualizer } from '@tanstack/react-virtual'
import { type UIEvent, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'

/** Less than this many pixels from the end a reader counts as being there. */
export const NEAR_END = 100

type List = Virtualizer<HTMLDivElement, Element>

/** Calls `follow` whenever something has grown, until the function that it gives back is called. */
export type OnGrowth = (follow: () => void) => () => void

/** Opens a conversation at its end, returns there with every send, and stays there with a reader who is there. */
export function useAutoScroll(list: List, trigger: number, onGrowth?: OnGrowth) {
  // The screen is hidden while the connection is lost, and its effects start again afterwards; the view stays then.
  const sticks = useRef(true)
  const lastTrigger = useRef(trigger)
  const lastTop = useRef(0)

  /** Nobody is pulled back who is on the way up. */
  const follow = useEffectEvent(() => {
    const isLeaving = list.isScrolling && list.scrollDirection === 'backward'
    if (sticks.current && !isLeaving && list.getDistanceFromEnd() > 1) list.scrollToEnd()
  })

  useLayoutEffect(() => {
    if (trigger !== lastTrigger.current) sticks.current = true
    lastTrigger.current = trigger
    follow()
  })
  useEffect(() => onGrowth?.(() => follow()), [onGrowth])
  // What is written below takes room as it grows.
  useEffect(() => {
    if (!list.scrollElement) return
    const observer = new ResizeObserver(() => follow())
    observer.observe(list.scrollElement)
    return () => observer.disconnect()
  }, [list])

  return {
    onScroll: ({ currentTarget: { scrollHeight, scrollTop, clientHeight } }: UIEvent) => {
      // The end also moves away by itself, when much arrives at once; only who goes up leaves it.
      if (scrollHeight - scrollTop - clientHeight < NEAR_END) sticks.current = true
      else if (scrollTop < lastTop.current) sticks.current = false
      lastTop.current = scrollTop
    },
    scrollToBottom: () => {
      sticks.current = true
      list.scrollToEnd({ behavior: 'smooth' })
    },
  }
}
