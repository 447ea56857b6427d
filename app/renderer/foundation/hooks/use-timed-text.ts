import { useSyncExternalStore } from 'react'
import { onServerTime } from '../connection/server-clock'

/** A text that depends on the time of day, such as "5m ago", kept true while it is shown. */
export function useTimedText(read: () => string, isMoving = true): string {
  return useSyncExternalStore(isMoving ? everyHalfMinute : never, read)
}

/** For `useSyncExternalStore`: one clock for all that listen, which stops with the last of them. */
export function clockOf(interval: number) {
  const listeners = new Set<() => void>()
  let clock: ReturnType<typeof setInterval> | undefined
  const tick = () => {
    for (const tell of listeners) tell()
  }
  onServerTime(tick)
  return (onTick: () => void) => {
    if (listeners.size === 0) clock = setInterval(tick, interval)
    listeners.add(onTick)
    return () => {
      listeners.delete(onTick)
      if (listeners.size === 0) clearInterval(clock)
    }
  }
}

const everyHalfMinute = clockOf(30_000)

export const never = () => () => {}
