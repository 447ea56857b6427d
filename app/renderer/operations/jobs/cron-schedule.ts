import { serverTime } from '@/foundation/connection/server-clock'
import type { CronJob, CronSchedule, CronScheduleKind } from './cron-job'

/** A schedule as a form holds it: the fields of every kind, so that switching back and forth loses nothing. */
export interface CronScheduleFields extends CalendarFields {
  scheduleKind: CronScheduleKind
  /** Absent while the field is empty. */
  everyValue: number | undefined
  everyUnit: CronIntervalUnit
  /** Date and time on this device's clock, as a local date-time input has them. */
  atLocal: string
  /** The name of a zone, or `SYSTEM_ZONE`. */
  timezone: string
}

/** The calendar as presets of five-field expressions. */
interface CalendarFields {
  cronPreset: CronPreset
  /** Counts for the preset "custom" only. */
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

/** The zone of the server. */
export const SYSTEM_ZONE = '__system__'

const MILLISECONDS: Record<CronIntervalUnit, number> = {
  seconds: 1000,
  minutes: 60_000,
  hours: 3_600_000,
  days: 86_400_000,
}
const HOURLY = '0 * * * *'
const FIRST_RUN_AFTER = 10 * 60_000

/** Of checked fields: it throws for those that make no schedule. */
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

/**
 * The fields for a stored schedule; those of the other kinds hold what a new one would start with. `runAt` is proposed
 * for a single run.
 */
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

/** In the largest unit that leaves no rest. */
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

/** The whole number that a text begins with, brought into the limits. */
export function clampCronField(text: string | number | undefined, min: number, max: number, fallback: number): number {
  const value = Number.parseInt(String(text), 10)
  return Number.isNaN(value) ? fallback : Math.min(max, Math.max(min, value))
}

function parseTimeOfDay(time: string): [hour: number, minute: number] {
  const [hour, minute] = time.split(':')
  return [clampCronField(hour, 0, 23, 0), clampCronField(minute, 0, 59, 0)]
}

/** Nothing for the server's own zone. */
export function cronScheduleTimezone(timezone: string): string | undefined {
  const zone = timezone.trim()
  return zone === SYSTEM_ZONE ? undefined : zone || undefined
}

/** "2026-03-04T07:05", on this device's clock. */
export function toLocalDateTimeInput(date: Date | number): string {
  // Sweden writes "2026-03-04 07:05:09".
  return new Date(date).toLocaleString('sv-SE').replace(' ', 'T').slice(0, 16)
}

/** Soon enough to try a job, late enough to finish the form. */
export function defaultRunAtLocal(): string {
  return toLocalDateTimeInput(serverTime() + FIRST_RUN_AFTER)
}
