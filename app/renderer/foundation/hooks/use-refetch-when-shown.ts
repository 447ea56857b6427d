import { createContext, use, useEffect, useEffectEvent, useRef } from 'react'

/** Whether the surrounding tab is the active one. Some inactive tabs stay mounted. */
export const TabVisibleContext = createContext(true)

interface Reading {
  isStale?: boolean
  refetch: (options?: { cancelRefetch: boolean }) => unknown
}

/**
 * Refetches a stale query when its tab becomes active again. Only needed in a `KeepMountedTab`, for queries without a
 * `DataState`. `isStale` is destructured on purpose: TanStack Query only updates properties that are read during
 * rendering.
 */
export function useRefetchWhenShown({ isStale, refetch }: Reading) {
  const isShown = use(TabVisibleContext)
  const wasShown = useRef(isShown)
  const read = useEffectEvent(() => isStale && refetch({ cancelRefetch: false }))
  useEffect(() => {
    if (isShown && !wasShown.current) read()
    wasShown.current = isShown
  }, [isShown])
}
