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

function everySecond(onTick: () => void) {
  const timer = setInterval(onTick, 1000)
  return () => clearInterval(timer)
}

const never = () => () => {}
