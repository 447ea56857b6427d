import { serverTime } from '../connection/server-clock'
import type { Language } from '../texts/translator'
import { resolveTimezone } from './time-zones'

/*
 * None of these functions throws. An invalid date returns an empty text, and an unknown time zone falls back to the
 * system's. Components use `LocalTime` and `useLocalTime`, which know the user's language and time zone.
 */

/** `null`, an invalid text and the year 1, which the platform sends for "never", count as no date. */
export type DateLike = string | number | Date | null | undefined

/** `zone` is the stored preference (a name or "auto") or `NAMED_SYSTEM_ZONE`. */
type FormatTime = (date: DateLike, zone?: string, language?: Language) => string

/** The system's time zone, with the name of the zone in the formatted text. */
export const NAMED_SYSTEM_ZONE = 'system'

/** "Mar 4, 02:05:09 PM" */
export const formatDateTime = formatOf(
  { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit', second: '2-digit' },
  'en-US',
)

const MINUTE = { hour: 'numeric', minute: '2-digit' } as const
const DAY = { month: 'short', day: 'numeric' } as const
const formatMinute = formatOf(MINUTE)
const formatMinuteOfYear = formatOf({ ...DAY, ...MINUTE })
const formatMinuteInFull = formatOf({ year: 'numeric', ...DAY, ...MINUTE })
/** The Swedish format is "2025-03-04". */
const formatCalendarDay = formatOf({ dateStyle: 'short' }, 'sv-SE')

/**
 * Shows only what differs from now: the time for today, otherwise the day too, and the year if it isn't the current
 * one.
 */
export function formatSmartDateTime(date: DateLike, zone?: string, language?: Language): string {
  const day = formatCalendarDay(date, zone)
  const today = formatCalendarDay(serverTime(), zone)
  if (day === today) return formatMinute(date, zone, language)
  const isThisYear = day.slice(0, 4) === today.slice(0, 4)
  return (isThisYear ? formatMinuteOfYear : formatMinuteInFull)(date, zone, language)
}

/** "just now", "5m ago", "3h ago", "12d ago", then the date. */
export function formatRelativeTime(date: DateLike, zone?: string, language?: Language): string {
  return formatAge(date, 30, language) ?? formatDateTime(date, zone, language)
}

const formatDay = formatOf({ year: 'numeric', month: 'numeric', day: 'numeric' })

/** The formats for dates and times, for `LocalTime` and `useLocalTime`. */
export const TIME_FORMATS = {
  /** "3/4/2025, 2:05:09 PM" in English, "14:05:09 4/3/2025" in Vietnamese. */
  full: formatOf({
    year: 'numeric',
    month: 'numeric',
    day: 'numeric',
    hour: 'numeric',
    minute: 'numeric',
    second: 'numeric',
  }),
  /** "Mar 4, 2025, 02:05:09 PM" */
  exact: formatOf({ year: 'numeric', ...DAY, hour: '2-digit', minute: '2-digit', second: '2-digit' }),
  /** "Mar 4, 2025, 2:05 PM" */
  minute: formatMinuteInFull,
  /** "03/04/2025, 02:05 PM" */
  digits: formatOf({ year: 'numeric', month: '2-digit', day: '2-digit', hour: '2-digit', minute: '2-digit' }, 'en-US'),
  /** "03/04, 02:05 PM" */
  brief: formatOf({ day: '2-digit', month: '2-digit', hour: '2-digit', minute: '2-digit' }),
  /** "3/4/2025" */
  day: formatDay,
  /** "2:05:09 PM" */
  timeOfDay: formatOf({ hour: 'numeric', minute: 'numeric', second: 'numeric' }),
  /** "Mar 4" */
  chartDay: formatOf(DAY, 'en-US'),
  /** "Mar 4, 14:00" */
  chartHour: formatOf({ ...DAY, hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }, 'en-US'),
  dateTime: formatDateTime,
  smart: formatSmartDateTime,
  relative: formatRelativeTime,
  /** Like `relative`, but after a week only the day: "3/4/2025". */
  recent: (date, zone, language) => formatAge(date, 7, language) ?? formatDay(date, zone, language),
  /** "yesterday", "in 20 seconds", "2 months ago" */
  words: (date, _zone, language) => formatInWords(date, ['year', 'month', 'day'], language),
  /** Like `words`, but with weeks instead of months and years. */
  weeks: (date, _zone, language) => formatInWords(date, ['week', 'day'], language),
} satisfies Record<string, FormatTime>

export type TimeFormat = keyof typeof TIME_FORMATS

/** Local time for the name of a file: "20250304-140509". */
export function formatFileStamp(date: Date): string {
  return date.toLocaleString('sv-SE').replace(/[-:]/g, '').replace(' ', '-')
}

export function toTimestamp(date: DateLike): number | undefined {
  if (date === null || date === undefined || date === '') return undefined
  const time = new Date(date)
  return time.getUTCFullYear() > 1 ? time.getTime() : undefined
}

/** Converts the year 1, which the platform sends for "never", to undefined. */
export function ignoreZeroDate(date: string | null | undefined): string | undefined {
  return date && !date.startsWith('0001-') ? date : undefined
}

/**
 * `english` is the locale for English texts. By default it is the system's variant, which may not be the American one.
 * Formatters are cached, because creating one costs far more than using it.
 */
function formatOf(options: Intl.DateTimeFormatOptions, english?: string): FormatTime {
  const formatters = new Map<string, Intl.DateTimeFormat>()
  return (date, zone = 'auto', language = 'en') => {
    const time = toTimestamp(date)
    if (time === undefined) return ''
    const key = `${language} ${zone}`
    const known = formatters.get(key)
    if (known) return known.format(time)
    const made = new Intl.DateTimeFormat(language === 'en' && english ? english : localeOf(language), {
      ...options,
      timeZone: resolveTimezone(zone),
      ...(zone === NAMED_SYSTEM_ZONE && { timeZoneName: 'short' }),
    })
    formatters.set(key, made)
    return made.format(time)
  }
}

function localeOf(language: Language): string {
  const system = new Intl.DateTimeFormat().resolvedOptions().locale
  return system.startsWith(language) ? system : language
}

const AGES: Record<Language, { now: string; minutes: string; hours: string; days: string }> = {
  en: { now: 'just now', minutes: 'm ago', hours: 'h ago', days: 'd ago' },
  vi: { now: 'vừa xong', minutes: ' phút trước', hours: ' giờ trước', days: ' ngày trước' },
}

/** Returns undefined if the date is invalid or at least `days` days ago. A date in the future counts as now. */
function formatAge(date: DateLike, days: number, language: Language = 'en'): string | undefined {
  const minutes = Math.floor((serverTime() - (toTimestamp(date) ?? Number.NaN)) / 60_000)
  const hours = Math.floor(minutes / 60)
  const words = AGES[language]
  if (minutes < 1) return words.now
  if (minutes < 60) return `${minutes}${words.minutes}`
  if (hours < 24) return `${hours}${words.hours}`
  return hours < 24 * days ? `${Math.floor(hours / 24)}${words.days}` : undefined
}

const SECONDS = { year: 31_536_000, month: 2_592_000, week: 604_800, day: 86_400, hour: 3600, minute: 60, second: 1 }
const inWords = new Map<Language, Intl.RelativeTimeFormat>()

function formatInWords(date: DateLike, longUnits: (keyof typeof SECONDS)[], language: Language = 'en'): string {
  const time = toTimestamp(date)
  if (time === undefined) return ''
  const seconds = Math.round((time - serverTime()) / 1000)
  const units = [...longUnits, 'hour', 'minute'] as const
  const unit = units.find((unit) => Math.abs(seconds) >= SECONDS[unit]) ?? 'second'
  const formatter = inWords.get(language) ?? new Intl.RelativeTimeFormat(language, { numeric: 'auto' })
  inWords.set(language, formatter)
  // The browser's text, "bây giờ", can't describe something that has just happened.
  if (seconds === 0 && language === 'vi') return AGES.vi.now
  // The text may be in the middle of a sentence: "Kiểm tra hôm qua".
  return formatter.format(Math.round(seconds / SECONDS[unit]), unit).toLowerCase()
}
