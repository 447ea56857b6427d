import { serverTime } from '@/foundation/connection/server-clock'
import { resolveTimezone } from '@/foundation/format/time-zones'
import type { TextKey } from '@/foundation/texts/translator'

export type UsagePeriod = 'today' | '24h' | '7d' | '30d'

export const USAGE_PERIODS: { value: UsagePeriod; labelKey: TextKey<'usage'> }[] = [
  { value: 'today', labelKey: 'analytics.periodToday' },
  { value: '24h', labelKey: 'analytics.period24h' },
  { value: '7d', labelKey: 'analytics.period7d' },
  { value: '30d', labelKey: 'analytics.period30d' },
]

export interface UsageWindow {
  /** In ISO 8601 and UTC, like `to`. */
  from: string
  to: string
  /** The length of one point of the series. */
  granularity: 'hour' | 'day'
}

const HOUR = 3_600_000

/** The time range of a period that ends now. The time zone only matters for "today". */
export function computePeriodRange(period: UsagePeriod, timezone: string, now = new Date(serverTime())): UsageWindow {
  const from = startOfPeriod(period, timezone, now)
  return { from: from.toISOString(), to: now.toISOString(), granularity: period === '30d' ? 'day' : 'hour' }
}

function startOfPeriod(period: UsagePeriod, timezone: string, now: Date): Date {
  switch (period) {
    case 'today':
      return startOfDay(now, timezone)
    case '24h':
      return new Date(now.getTime() - 24 * HOUR)
    case '7d':
      return daysBefore(now, 7)
    case '30d':
      return daysBefore(now, 30)
  }
}

/** Keeps the time of day, even if daylight saving time begins or ends in between. */
function daysBefore(now: Date, days: number): Date {
  const date = new Date(now)
  date.setDate(date.getDate() - days)
  return date
}

/** The first moment of the current day. Found by binary search, because some days begin at 1 a.m. */
function startOfDay(now: Date, timezone: string): Date {
  const calendar = new Intl.DateTimeFormat('en-CA', { timeZone: resolveTimezone(timezone), dateStyle: 'short' })
  const today = calendar.format(now)
  let low = now.getTime() - 26 * HOUR
  let high = now.getTime()
  while (high - low > 1) {
    const middle = Math.floor((low + high) / 2)
    if (calendar.format(middle) === today) high = middle
    else low = middle
  }
  return new Date(high)
}
