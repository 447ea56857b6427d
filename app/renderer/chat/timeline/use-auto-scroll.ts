import type { Virtualizer } from '@tanstack/react-virtual'
import { useEffect, useLayoutEffect, useState } from 'react'
import { useChatStore } from '../run/chat-store'

/** A reader counts as being at the end within less than 100 pixels of it. */
export const NEAR_END = 99

type List = Virtualizer<HTMLDivElement, Element>

/** Opens the conversation at its end, returns there with every send, and goes along with an answer that grows. */
export function useAutoScroll(list: List, sessionKey: string, trigger: number) {
  // The screen is hidden while the connection is lost, and its effects start again afterwards; the view stays then.
  const [done] = useState({ isOpened: false, trigger })

  useLayoutEffect(() => {
    if (done.isOpened && trigger === done.trigger) return
    Object.assign(done, { isOpened: true, trigger })
    list.scrollToEnd()
  }, [list, done, trigger])

  useEffect(
    () =>
      useChatStore.subscribe(({ sessions }, { sessions: before }) => {
        if (sessions.get(sessionKey) === before.get(sessionKey)) return
        // The list keeps its distance from the end. A few pixels are not meant, unless the reader is on the way up.
        if (!list.isScrolling && list.getDistanceFromEnd() > 1 && list.isAtEnd(NEAR_END)) list.scrollToEnd()
      }),
    [list, sessionKey],
  )

  return { scrollToBottom: () => list.scrollToEnd({ behavior: 'smooth' }) }
}
