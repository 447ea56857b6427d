import { type DateLike, toTimestamp } from './dates'

interface DurationForm {
  /** Without fractions and milliseconds: "0s", "45s", "3m 12s". */
  wholeSeconds?: boolean
  /** "1.5m" instead of "1m 30s" */
  decimalMinutes?: boolean
}

/** "850ms", "2.4s", "3m 12s" */
export function formatDuration(milliseconds: number | null | undefined, form: DurationForm = {}): string {
  if (typeof milliseconds !== 'number' || !Number.isFinite(milliseconds)) return '—'
  const seconds = Math.floor(milliseconds / 1000)
  if (milliseconds >= 60_000) {
    return form.decimalMinutes
      ? `${(milliseconds / 60_000).toFixed(1)}m`
      : `${Math.floor(seconds / 60)}m ${seconds % 60}s`
  }
  if (form.wholeSeconds) return `${seconds}s`
  return milliseconds < 1000 ? `${Math.floor(milliseconds)}ms` : `${(milliseconds / 1000).toFixed(1)}s`
}

/** Formats seconds like a clock: "0:59", "12:05", "1:02:05". With `padded`: "00:59", "01:02:05". `NaN` counts as 0. */
export function formatClock(seconds: number, { padded = false } = {}): string {
  const whole = Math.max(0, Math.floor(seconds)) || 0
  const parts = [Math.floor(whole / 60) % 60, whole % 60]
  if (whole >= 3600) parts.unshift(Math.floor(whole / 3600))
  return parts.map((part, index) => String(part).padStart(index > 0 || padded ? 2 : 1, '0')).join(':')
}

/** Returns the milliseconds between two dates, or undefined if one of them is missing or invalid. */
export function durationBetween(start: DateLike, end: DateLike): number | undefined {
  const from = toTimestamp(start)
  const to = toTimestamp(end)
  return from === undefined || to === undefined ? undefined : to - from
}
