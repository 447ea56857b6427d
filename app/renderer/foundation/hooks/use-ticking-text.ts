import { useSyncExternalStore } from 'react'
import { onClockSync } from '../connection/server-clock'

/** A text that depends on the current time, such as "5m ago". It is updated every 30 seconds while it is shown. */
export function useTickingText(read: () => string, isMoving = true): string {
  return useSyncExternalStore(isMoving ? everyHalfMinute : noSubscription, read)
}

/**
 * Creates a `subscribe` function for `useSyncExternalStore`. All subscribers share one timer, which only runs while
 * there are any.
 */
export function createTicker(interval: number) {
  const listeners = new Set<() => void>()
  let timer: ReturnType<typeof setInterval> | undefined
  const tick = () => {
    for (const notify of listeners) notify()
  }
  onClockSync(tick)
  return (onTick: () => void) => {
    if (listeners.size === 0) timer = setInterval(tick, interval)
    listeners.add(onTick)
    return () => {
      listeners.delete(onTick)
      if (listeners.size === 0) clearInterval(timer)
    }
  }
}

const everyHalfMinute = createTicker(30_000)

export const noSubscription = () => () => {}
