import { useSyncExternalStore } from 'react'

/** Whether the window is narrower than a tablet's. */
export function useIsNarrowScreen(): boolean {
  return useMediaQuery('(max-width: 767.98px)')
}

/** Whether controls are as large as fingers need them, as `pointer-coarse:` styles them. */
export function useIsForFingers(): boolean {
  return useMediaQuery('(pointer: coarse), (max-width: 767.98px)')
}

export function useMediaQuery(query: string): boolean {
  const media = listFor(query)
  return useSyncExternalStore(media.subscribe, media.read)
}

const lists = new Map<string, { subscribe: (changed: () => void) => () => void; read: () => boolean }>()

/** The same functions every time, or the page would subscribe anew with every drawing. */
function listFor(query: string) {
  const known = lists.get(query)
  if (known) return known
  const media = window.matchMedia(query)
  const made = {
    subscribe: (changed: () => void) => {
      media.addEventListener('change', changed)
      return () => media.removeEventListener('change', changed)
    },
    read: () => media.matches,
  }
  lists.set(query, made)
  return made
}
