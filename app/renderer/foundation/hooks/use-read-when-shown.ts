import { createContext, use, useEffect, useEffectEvent, useRef } from 'react'

/** Whether the tab around is the one on screen: some stay mounted behind the others. */
export const TabShownContext = createContext(true)

interface Reading {
  isStale?: boolean
  refetch: (options?: { cancelRefetch: boolean }) => unknown
}

/**
 * Reads again what is older than its time, as soon as the tab that has kept it is shown again. The cache tells that
 * something has got old only to those who ask while they are drawn.
 */
export function useReadWhenShown({ isStale, refetch }: Reading) {
  const isShown = use(TabShownContext)
  const wasShown = useRef(isShown)
  const read = useEffectEvent(() => isStale && refetch({ cancelRefetch: false }))
  useEffect(() => {
    if (isShown && !wasShown.current) read()
    wasShown.current = isShown
  }, [isShown])
}
