import { serverTime } from '@/foundation/connection/server-clock'
import { zoneOf } from '@/foundation/format/time-zones'
import type { TextKey } from '@/foundation/texts/translator'

export type UsagePeriod = 'today' | '24h' | '7d' | '30d'

export const USAGE_PERIODS: { value: UsagePeriod; labelKey: TextKey<'usage'> }[] = [
  { value: 'today', labelKey: 'analytics.periodToday' },
  { value: '24h', labelKey: 'analytics.period24h' },
  { value: '7d', labelKey: 'analytics.period7d' },
  { value: '30d', labelKey: 'analytics.period30d' },
]

export interface UsageWindow {
  /** Both in ISO 8601, in UTC. */
  from: string
  to: string
  /** How long each piece of the series is. */
  granularity: 'hour' | 'day'
}

const HOUR = 3_600_000

/** What a period stands for at this moment. The time zone decides only when today began. */
export function computePeriodRange(period: UsagePeriod, timezone: string, now = new Date(serverTime())): UsageWindow {
  const from = { today: () => startOfDay(now, timezone), '24h': () => new Date(now.getTime() - 24 * HOUR) }
  const start = period === 'today' || period === '24h' ? from[period]() : daysBefore(now, period === '7d' ? 7 : 30)
  return { from: start.toISOString(), to: now.toISOString(), granularity: period === '30d' ? 'day' : 'hour' }
}

/** The same time of day, also across a change of the clocks. */
function daysBefore(now: Date, days: number): Date {
  const date = new Date(now)
  date.setDate(date.getDate() - days)
  return date
}

/** The first instant of the current date. It is looked for, since some days begin at one o'clock. */
function startOfDay(now: Date, timezone: string): Date {
  const calendar = new Intl.DateTimeFormat('en-CA', { timeZone: zoneOf(timezone), dateStyle: 'short' })
  const today = calendar.format(now)
  let before = now.getTime() - 26 * HOUR
  let within = now.getTime()
  while (within - before > 1) {
    const middle = Math.floor((before + within) / 2)
    if (calendar.format(middle) === today) within = middle
    else before = middle
  }
  return new Date(within)
}
