import { useSyncExternalStore } from 'react'
import { serverTime } from '@/foundation/connection/server-clock'
import { formatClock } from '@/foundation/format/durations'
import { createTicker, noSubscription } from '@/foundation/hooks/use-ticking-text'

/** The time left until a moment as text, such as "04:59", counting down while it is shown. */
export function useCountdown(until: string | undefined): string | undefined {
  return useSyncExternalStore(until ? everySecond : noSubscription, () =>
    until ? formatClock(secondsUntil(until), { padded: true }) : undefined,
  )
}

function secondsUntil(moment: string): number {
  return Math.floor((Date.parse(moment) - serverTime()) / 1000)
}

/** All countdowns share one ticker, so that two of them to the same moment never differ. */
const everySecond = createTicker(1000)
