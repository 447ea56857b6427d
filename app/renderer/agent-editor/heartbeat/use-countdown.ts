import { useSyncExternalStore } from 'react'
import { formatClock } from '@/foundation/format/durations'

/** The time left until a moment as text, such as "04:59", counting down while it is shown. */
export function useCountdown(until: string | undefined): string | undefined {
  return useSyncExternalStore(until ? everySecond : never, () =>
    until ? formatClock(secondsUntil(until), { padded: true }) : undefined,
  )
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
