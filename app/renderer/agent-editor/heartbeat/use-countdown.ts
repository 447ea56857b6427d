import { useSyncExternalStore } from 'react'

/** The time left until a moment as text, such as "04:59", counting down while it is shown. */
export function useCountdown(until: string | undefined): string | undefined {
  return useSyncExternalStore(until ? everySecond : never, () =>
    until ? formatCountdown(secondsUntil(until)) : undefined,
  )
}

/** "00:59", "12:05", and from one hour on "01:02:05" */
export function formatCountdown(seconds: number): string {
  // Also for a moment that can't be read.
  if (!(seconds > 0)) return '00:00'
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60]
  if (seconds >= 3600) parts.unshift(Math.floor(seconds / 3600))
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}

function secondsUntil(moment: string): number {
  return Math.floor((Date.parse(moment) - Date.now()) / 1000)
}

/** One clock for all, so that two countdowns to the same moment never differ. */
const listeners = new Set<() => void>()
let clock: ReturnType<typeof setInterval> | undefined

function everySecond(onTick: () => void) {
  if (listeners.size === 0) clock = setInterval(tick, 1000)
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
