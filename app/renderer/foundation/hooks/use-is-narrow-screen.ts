import { useSyncExternalStore } from 'react'

/** Whether the window is narrower than a tablet (768 px). */
export function useIsNarrowScreen(): boolean {
  return useMediaQuery('(max-width: 767.98px)')
}

/**
 * Whether controls may have touch size. It is true on touch devices, where the `pointer-coarse:` styles apply, and in
 * narrow windows.
 */
export function useIsTouchLayout(): boolean {
  return useMediaQuery('(pointer: coarse), (max-width: 767.98px)')
}

export function useMediaQuery(query: string): boolean {
  const media = mediaStore(query)
  return useSyncExternalStore(media.subscribe, media.read)
}

const stores = new Map<string, { subscribe: (changed: () => void) => () => void; read: () => boolean }>()

/** Cached: with a new `subscribe` function, `useSyncExternalStore` would subscribe again on every render. */
function mediaStore(query: string) {
  const known = stores.get(query)
  if (known) return known
  const media = window.matchMedia(query)
  const store = {
    subscribe: (changed: () => void) => {
      media.addEventListener('change', changed)
      return () => media.removeEventListener('change', changed)
    },
    read: () => media.matches,
  }
  stores.set(query, store)
  return store
}
