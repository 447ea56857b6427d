import { useSyncExternalStore } from 'react'

/** A text that depends on the time of day, such as "5m ago", kept true while it is shown. */
export function useTimedText(read: () => string, isMoving = true): string {
  return useSyncExternalStore(isMoving ? everyHalfMinute : never, read)
}

/** One clock for all the rows of a list. */
const listeners = new Set<() => void>()
let clock: ReturnType<typeof setInterval> | undefined

function everyHalfMinute(onTick: () => void) {
  if (listeners.size === 0) clock = setInterval(tick, 30_000)
  listeners.add(onTick)
  return () => {
    listeners.delete(onTick)
    if (listeners.size === 0) clearInterval(clock)
  }
}

function tick() {
  for (const tell of listeners) tell()
}

const never = () => () => {}
