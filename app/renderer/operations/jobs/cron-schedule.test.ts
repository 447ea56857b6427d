import { expect, it } from 'vitest'
import {
  buildCronSchedule,
  type CronScheduleFields,
  cronExprFromPreset,
  cronPresetFromExpr,
  cronScheduleFields,
  intervalFromMs,
  toLocalDateTimeInput,
} from './cron-schedule'

// Stored expression, preset, time, and the expression that saving writes.
it.each([
  ['0 7 * * *', 'daily', '07:00', '0 7 * * *'],
  [' 05  07 * * * ', 'daily', '07:05', '5 7 * * *'],
  ['30 18 * * 5', 'weekly', '18:30', '30 18 * * 5'],
  ['0 9 * * 0', 'weekly', '09:00', '0 9 * * 0'],
  ['0 9 * * 7', 'weekly', '09:00', '0 9 * * 0'],
  ['0 25 * * 9', 'weekly', '23:00', '0 23 * * 6'],
  ['15 9 1 * *', 'monthly', '09:15', '15 9 1 * *'],
  ['0 7 0 * *', 'monthly', '07:00', '0 7 1 * *'],
  ['0 * * * *', 'hourly', '00:00', '0 * * * *'],
  ['', 'hourly', '00:00', '0 * * * *'],
  ['00 * * * *', 'custom', '07:00', '00 * * * *'],
  ['*/15 * * * *', 'custom', '07:00', '*/15 * * * *'],
  ['0 9 * 1 *', 'custom', '09:00', '0 9 * 1 *'],
  ['0 9 1 * 1', 'custom', '09:00', '0 9 1 * 1'],
  ['0 9 * * 1-5', 'custom', '09:00', '0 9 * * 1-5'],
  ['0 9 * *', 'custom', '07:00', '0 9 * *'],
])('reads "%s" as %s at %s and writes "%s"', (expr, cronPreset, cronTime, written) => {
  const fields = cronPresetFromExpr(expr)
  expect(fields).toMatchObject({ cronPreset, cronTime })
  expect(cronExprFromPreset(fields)).toBe(written)
})

it.each([
  [undefined, 1, 'hours'],
  [-5, 1, 'hours'],
  [86_400_000, 1, 'days'],
  [7_200_000, 2, 'hours'],
  [5_400_000, 90, 'minutes'],
  [90_000, 90, 'seconds'],
  [1500, 2, 'seconds'],
  [400, 1, 'seconds'],
])('reads an interval of %s ms as %s %s', (everyMs, value, unit) => {
  expect(intervalFromMs(everyMs)).toEqual([value, unit])
})

const FIELDS: CronScheduleFields = {
  scheduleKind: 'every',
  everyValue: 1.5,
  everyUnit: 'hours',
  cronPreset: 'custom',
  cronExpr: ' */5 * * * * ',
  cronTime: '07:00',
  cronDayOfWeek: '1',
  cronDayOfMonth: 1,
  atLocal: '2026-03-04T07:05',
  timezone: 'Asia/Ho_Chi_Minh',
}

it.each<[Partial<CronScheduleFields>, object]>([
  [{}, { kind: 'every', everyMs: 5_400_000 }],
  [
    { everyValue: 0.5, everyUnit: 'seconds' },
    { kind: 'every', everyMs: 500 },
  ],
  [{ scheduleKind: 'cron' }, { kind: 'cron', expr: '*/5 * * * *', tz: 'Asia/Ho_Chi_Minh' }],
  [
    { scheduleKind: 'cron', timezone: '__system__' },
    { kind: 'cron', expr: '*/5 * * * *' },
  ],
  [
    { scheduleKind: 'cron', timezone: ' ' },
    { kind: 'cron', expr: '*/5 * * * *' },
  ],
  [{ scheduleKind: 'at' }, { kind: 'at', atMs: new Date(2026, 2, 4, 7, 5).getTime() }],
])('builds a schedule from %o', (fields, schedule) => {
  expect(buildCronSchedule({ ...FIELDS, ...fields })).toEqual(schedule)
})

it.each<[Partial<CronScheduleFields>, string]>([
  [{ everyValue: 0 }, 'Interval must be a positive number'],
  [{ everyValue: undefined }, 'Interval must be a positive number'],
  [{ everyValue: Number.NaN }, 'Interval must be a positive number'],
  [{ scheduleKind: 'at', atLocal: '2026-13-40T07:05' }, 'Run time must be a valid date'],
])('rejects %o', (fields, error) => {
  expect(() => buildCronSchedule({ ...FIELDS, ...fields })).toThrow(error)
})

it('keeps the time of a one-time job to the minute, and suggests a future time for other jobs', () => {
  const atMs = new Date(2030, 0, 31, 23, 59, 42).getTime()
  expect(cronScheduleFields({ schedule: { kind: 'at', atMs } }).atLocal).toBe('2030-01-31T23:59')
  const { atLocal } = cronScheduleFields({ schedule: { kind: 'every', everyMs: 1000 } })
  expect(atLocal > toLocalDateTimeInput(new Date())).toBe(true)
})
