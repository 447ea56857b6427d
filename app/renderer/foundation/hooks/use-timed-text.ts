import { useSyncExternalStore } from 'react'

/** A text that depends on the time of day, such as "5m ago", kept true while it is shown. */
export function useTimedText(read: () => string): string {
  return useSyncExternalStore(everyHalfMinute, read)
}

function everyHalfMinute(onTick: () => void) {
  const clock = setInterval(onTick, 30_000)
  return () => clearInterval(clock)
}
