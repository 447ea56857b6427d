import { zoneOf } from './time-zones'

/*
 * None of these throws: an unreadable date gives an empty text, an unknown zone counts as the system's. A `zone` is the
 * user's preference as stored: a name or "auto".
 */

/** "Mar 4, 02:05:09 PM" */
export function formatDateTime(date: DateLike, zone?: string): string {
  return format(date, 'en-US', zone, {
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
  })
}

/** With its year, as the system writes dates: "Mar 4, 2025, 2:05:09 PM", "14:05:09 4 thg 3, 2025". */
export function formatSystemDateTime(date: DateLike): string {
  return format(date, undefined, undefined, { dateStyle: 'medium', timeStyle: 'medium' })
}

/** "just now", "5m ago", "3h ago", "12d ago", then the date. */
export function formatRelativeTime(date: DateLike): string {
  const time = toTime(date)
  if (time === undefined) return ''
  const minutes = Math.floor((Date.now() - time) / 60_000)
  if (minutes < 1) return 'just now'
  if (minutes < 60) return `${minutes}m ago`
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return `${hours}h ago`
  const days = Math.floor(hours / 24)
  return days < 30 ? `${days}d ago` : formatDateTime(date)
}

/** Only as much as is needed to place it: the time for today, else the day too, else the year too. */
export function formatSmartDateTime(date: DateLike, zone?: string): string {
  const time = toTime(date)
  if (time === undefined) return ''
  const [year, day] = calendarDay(time, zone)
  const [thisYear, today] = calendarDay(Date.now(), zone)
  return format(time, undefined, zone, {
    hour: 'numeric',
    minute: '2-digit',
    ...((year !== thisYear || day !== today) && { month: 'short', day: 'numeric' }),
    ...(year !== thisYear && { year: 'numeric' }),
  })
}

/** A label below a chart: "Mar 4", by the hour "Mar 4, 14:00". An unreadable timestamp is its own label. */
export function formatChartDate(timestamp: string, zone?: string, granularity?: string): string {
  return (
    format(timestamp, 'en-US', zone, {
      month: 'short',
      day: 'numeric',
      ...(granularity === 'hour' && { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
    }) || timestamp
  )
}

/** Local time for the name of a file: "20250304-140509". */
export function formatFileStamp(date: Date): string {
  // Sweden writes "2025-03-04 14:05:09".
  return date.toLocaleString('sv-SE').replace(/[-:]/g, '').replace(' ', '-')
}

/** "850ms", "2.4s", "3m 12s" */
export function formatDuration(milliseconds: number | null | undefined): string {
  if (typeof milliseconds !== 'number' || !Number.isFinite(milliseconds)) return '—'
  if (milliseconds < 1000) return `${Math.floor(milliseconds)}ms`
  if (milliseconds < 60_000) return `${(milliseconds / 1000).toFixed(1)}s`
  const seconds = Math.floor(milliseconds / 1000)
  return `${Math.floor(seconds / 60)}m ${seconds % 60}s`
}

/** Milliseconds from one moment to the other; nothing when either is missing or unreadable. */
export function durationBetween(start: DateLike, end: DateLike): number | undefined {
  const from = toTime(start)
  const to = toTime(end)
  return from === undefined || to === undefined ? undefined : to - from
}

export type DateLike = string | number | Date | null | undefined

function toTime(date: DateLike): number | undefined {
  if (date === null || date === undefined || date === '') return undefined
  const time = new Date(date).getTime()
  return Number.isNaN(time) ? undefined : time
}

function format(
  date: DateLike,
  locale: string | undefined,
  zone: string | undefined,
  options: Intl.DateTimeFormatOptions,
): string {
  const time = toTime(date)
  return time === undefined ? '' : formatter(locale, zone, options).format(time)
}

function calendarDay(time: number, zone: string | undefined): [year: string, day: string] {
  const [day, year] = formatter('en-GB', zone, { year: 'numeric', month: '2-digit', day: '2-digit' })
    .format(time)
    .split(/\/(?=\d+$)/)
  return [year ?? '', day ?? '']
}

/** Making a formatter costs far more than using it, and a list uses the same few for each of its rows. */
const formatters = new Map<string, Intl.DateTimeFormat>()

function formatter(locale: string | undefined, zone: string | undefined, options: Intl.DateTimeFormatOptions) {
  const key = JSON.stringify([locale, zone, options])
  let made = formatters.get(key)
  if (!made) {
    made = new Intl.DateTimeFormat(locale, { ...options, timeZone: zoneOf(zone) })
    formatters.set(key, made)
  }
  return made
}
