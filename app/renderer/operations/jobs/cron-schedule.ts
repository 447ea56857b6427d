import { serverTime } from '@/foundation/connection/server-clock'
import type { CronJob, CronSchedule, CronScheduleKind } from './cron-job'

/**
 * The form values of a schedule. They contain the fields of all kinds, so that switching between kinds loses nothing.
 */
export interface CronScheduleFields extends CalendarFields {
  scheduleKind: CronScheduleKind
  /** Undefined while the field is empty. */
  everyValue: number | undefined
  everyUnit: CronIntervalUnit
  /** In the device's time zone, as the value of a `datetime-local` input. */
  atLocal: string
  /** An IANA time zone, or `SYSTEM_ZONE`. */
  timezone: string
}

/** A five-field cron expression as a preset and its fields. */
interface CalendarFields {
  cronPreset: CronPreset
  /** Only used by the preset "custom". */
  cronExpr: string
  /** "07:05" */
  cronTime: string
  /** "0" is Sunday. */
  cronDayOfWeek: string
  cronDayOfMonth: number | undefined
}

export const CRON_SCHEDULE_KINDS = ['every', 'cron', 'at'] as const
export const CRON_INTERVAL_UNITS = ['seconds', 'minutes', 'hours', 'days'] as const
export const CRON_PRESETS = ['hourly', 'daily', 'weekly', 'monthly', 'custom'] as const
type CronIntervalUnit = (typeof CRON_INTERVAL_UNITS)[number]
type CronPreset = (typeof CRON_PRESETS)[number]

/** Stands for the server's time zone. */
export const SYSTEM_ZONE = '__system__'

const MILLISECONDS: Record<CronIntervalUnit, number> = {
  seconds: 1000,
  minutes: 60_000,
  hours: 3_600_000,
  days: 86_400_000,
}
const HOURLY = '0 * * * *'
const FIRST_RUN_DELAY_MS = 10 * 60_000

/** Expects validated fields, and throws an error if they don't make a valid schedule. */
export function buildCronSchedule(fields: CronScheduleFields): CronSchedule {
  const { scheduleKind: kind, everyValue, everyUnit, atLocal, timezone } = fields
  if (kind === 'every') return { kind, everyMs: intervalToMs(everyValue, everyUnit) }
  if (kind === 'at') {
    const atMs = Date.parse(atLocal)
    if (Number.isNaN(atMs)) throw new Error('Run time must be a valid date')
    return { kind, atMs }
  }
  const tz = cronScheduleTimezone(timezone)
  return { kind, expr: cronExprFromPreset(fields), ...(tz && { tz }) }
}

/** The form values of a stored schedule. Fields of other kinds get their defaults, with `runAt` for a one-time run. */
export function cronScheduleFields(
  { schedule }: Pick<CronJob, 'schedule'>,
  runAt = defaultRunAtLocal(),
): CronScheduleFields {
  const [everyValue, everyUnit] = intervalFromMs(schedule.everyMs)
  return {
    scheduleKind: schedule.kind,
    everyValue,
    everyUnit,
    ...cronPresetFromExpr(schedule.expr),
    atLocal: schedule.kind === 'at' && schedule.atMs ? toLocalDateTimeInput(schedule.atMs) : runAt,
    timezone: schedule.tz || SYSTEM_ZONE,
  }
}

function intervalToMs(value: number | undefined, unit: CronIntervalUnit): number {
  if (!isPositive(value)) throw new Error('Interval must be a positive number')
  return Math.round(value * MILLISECONDS[unit])
}

/** Uses the largest unit that divides the interval evenly. */
export function intervalFromMs(everyMs: number | undefined): [value: number, unit: CronIntervalUnit] {
  if (!isPositive(everyMs)) return [1, 'hours']
  const unit = CRON_INTERVAL_UNITS.findLast((one) => everyMs % MILLISECONDS[one] === 0)
  return unit ? [everyMs / MILLISECONDS[unit], unit] : [Math.max(1, Math.round(everyMs / 1000)), 'seconds']
}

export function isPositive(value: number | undefined): value is number {
  return value !== undefined && Number.isFinite(value) && value > 0
}

export function cronExprFromPreset({ cronPreset, cronExpr, ...fields }: CalendarFields): string {
  if (cronPreset === 'custom') return cronExpr.trim()
  if (cronPreset === 'hourly') return HOURLY
  const [hour, minute] = parseTimeOfDay(fields.cronTime)
  const day = cronPreset === 'monthly' ? clampCronField(fields.cronDayOfMonth, 1, 31, 1) : '*'
  const weekday = cronPreset === 'weekly' ? clampCronField(fields.cronDayOfWeek, 0, 6, 1) : '*'
  return `${minute} ${hour} ${day} * ${weekday}`
}

export function cronPresetFromExpr(expr: string | undefined): CalendarFields {
  const cronExpr = expr?.trim() || HOURLY
  const fields = cronExpr.split(/\s+/)
  const [minute = '', hour = '', day = '', month = '', weekday = ''] = fields
  const calendar: CalendarFields = {
    cronPreset: 'custom',
    cronExpr,
    cronTime: '07:00',
    cronDayOfWeek: '1',
    cronDayOfMonth: 1,
  }
  if (fields.length !== 5) return calendar
  if (cronExpr.replace(/\s+/g, ' ') === HOURLY) return { ...calendar, cronPreset: 'hourly', cronTime: '00:00' }
  if (!isNumber(minute) || !isNumber(hour)) return calendar

  calendar.cronTime = [clampCronField(hour, 0, 23, 0), clampCronField(minute, 0, 59, 0)]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
  if (month !== '*') return calendar
  if (day === '*' && weekday === '*') return { ...calendar, cronPreset: 'daily' }
  if (day === '*' && isNumber(weekday)) {
    // Both 0 and 7 are Sunday.
    const cronDayOfWeek = Number(weekday) === 7 ? '0' : String(clampCronField(weekday, 0, 6, 1))
    return { ...calendar, cronPreset: 'weekly', cronDayOfWeek }
  }
  if (isNumber(day) && weekday === '*')
    return { ...calendar, cronPreset: 'monthly', cronDayOfMonth: clampCronField(day, 1, 31, 1) }
  return calendar
}

function isNumber(field: string): boolean {
  return /^\d+$/.test(field)
}

export function hasFiveCronFields(expr: string): boolean {
  return expr.trim().split(/\s+/).length === 5
}

/** Parses the integer at the start of a text and clamps it. */
export function clampCronField(text: string | number | undefined, min: number, max: number, fallback: number): number {
  const value = Number.parseInt(String(text), 10)
  return Number.isNaN(value) ? fallback : Math.min(max, Math.max(min, value))
}

function parseTimeOfDay(time: string): [hour: number, minute: number] {
  const [hour, minute] = time.split(':')
  return [clampCronField(hour, 0, 23, 0), clampCronField(minute, 0, 59, 0)]
}

/** Undefined for the server's time zone. */
export function cronScheduleTimezone(timezone: string): string | undefined {
  const zone = timezone.trim()
  return zone === SYSTEM_ZONE ? undefined : zone || undefined
}

/** In the device's time zone, such as "2026-03-04T07:05". */
export function toLocalDateTimeInput(date: Date | number): string {
  // The Swedish format is "2026-03-04 07:05:09".
  return new Date(date).toLocaleString('sv-SE').replace(' ', 'T').slice(0, 16)
}

/** Ten minutes from now: soon enough to try out a job, late enough to finish the form. */
export function defaultRunAtLocal(): string {
  return toLocalDateTimeInput(serverTime() + FIRST_RUN_DELAY_MS)
}
