import type { CronSchedule } from '@/operations/jobs/cron-job'

/** Returns the first time after `after` when a schedule is due, or undefined if there is none. */
export function nextRun(schedule: CronSchedule, after: number): number | undefined {
  if (schedule.kind === 'every') return after + (schedule.everyMs ?? 0)
  if (schedule.kind === 'at') return Number(schedule.atMs) > after ? schedule.atMs : undefined
  return nextMatch(schedule.expr ?? '', schedule.tz || 'Asia/Ho_Chi_Minh', after)
}

const MINUTE = 60_000
const DAY = 1440 * MINUTE
const RANGES = [
  [0, 59],
  [0, 23],
  [1, 31],
  [1, 12],
  [0, 7],
] as const

/** Parses a cron expression. Returns the matching numbers of its five fields, or undefined if it is invalid. */
export function parseCron(expr: string): number[][] | undefined {
  const fields = expr.trim().split(/\s+/)
  if (fields.length !== RANGES.length) return undefined
  const read = RANGES.map(([min, max], index) => valuesOf(fields[index] ?? '', min, max))
  return read.every((values) => values.length > 0) ? read : undefined
}

function valuesOf(field: string, min: number, max: number): number[] {
  return field.split(',').flatMap((part) => {
    const [, from, to, step] = /^(\*|\d+)(?:-(\d+))?(?:\/(\d+))?$/.exec(part) ?? []
    if (from === undefined) return []
    const first = from === '*' ? min : Number(from)
    const last = to ? Number(to) : from === '*' || step ? max : first
    const every = Number(step ?? 1)
    if (first < min || last > max || every < 1) return []
    return Array.from({ length: Math.max(0, Math.floor((last - first) / every) + 1) }, (_, n) => first + n * every)
  })
}

function nextMatch(expr: string, zone: string, after: number): number | undefined {
  const [minutes = [], hours = [], days = [], months = [], weekdays = []] = parseCron(expr) ?? []
  // The start of the current day in the time zone, as if its local time were UTC.
  const today = Math.floor((after + offsetOf(zone, after)) / DAY) * DAY
  for (let day = today; day < today + 1500 * DAY; day += DAY) {
    const date = new Date(day)
    const isDay = days.includes(date.getUTCDate())
    const isWeekday = weekdays.some((weekday) => weekday % 7 === date.getUTCDay())
    // As usual for cron: if both the day and the weekday are restricted, one of them is enough.
    const areBothRestricted = days.length < 31 && new Set(weekdays.map((weekday) => weekday % 7)).size < 7
    if (!months.includes(date.getUTCMonth() + 1) || !(areBothRestricted ? isDay || isWeekday : isDay && isWeekday))
      continue
    for (const hour of hours)
      for (const minute of minutes) {
        const localTime = day + (hour * 60 + minute) * MINUTE
        const time = localTime - offsetOf(zone, localTime - offsetOf(zone, localTime))
        if (time > after) return time
      }
  }
  return undefined
}

function offsetOf(timeZone: string, time: number): number {
  const localTime = new Date(time).toLocaleString('sv-SE', { timeZone }).replace(' ', 'T')
  return Date.parse(`${localTime}Z`) - Math.floor(time / 1000) * 1000
}
