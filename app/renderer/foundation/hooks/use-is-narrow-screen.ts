import { useSyncExternalStore } from 'react'

const narrow = window.matchMedia('(max-width: 767.98px)')

/** Whether the window is narrower than a tablet's. */
export function useIsNarrowScreen(): boolean {
  return useSyncExternalStore(subscribe, () => narrow.matches)
}

function subscribe(changed: () => void) {
  narrow.addEventListener('change', changed)
  return () => narrow.removeEventListener('change', changed)
}
