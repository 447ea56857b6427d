import { expect, it } from 'vitest'
import { nextRun, parseCron } from './next-run'

const SATURDAY = '2026-03-28T12:00:00Z'

it.each([
  ['0 7 * * *', 'Asia/Ho_Chi_Minh', SATURDAY, '2026-03-29T00:00:00Z'],
  ['*/15 * * * *', 'UTC', SATURDAY, '2026-03-28T12:15:00Z'],
  ['0 9 * * 7', 'UTC', SATURDAY, '2026-03-29T09:00:00Z'],
  ['0 9 * * 0', 'UTC', SATURDAY, '2026-03-29T09:00:00Z'],
  ['30 23 * * 1-5', 'UTC', SATURDAY, '2026-03-30T23:30:00Z'],
  ['0 0 29 2 *', 'UTC', SATURDAY, '2028-02-29T00:00:00Z'],
  // If both the day and the weekday are restricted, one of them is enough.
  ['0 0 31 * 1', 'UTC', SATURDAY, '2026-03-30T00:00:00Z'],
  // Daylight saving time begins in Berlin that night.
  ['0 8 * * *', 'Europe/Berlin', SATURDAY, '2026-03-29T06:00:00Z'],
])('runs %s in %s after %s at %s', (expr, tz, after, next) => {
  const time = nextRun({ kind: 'cron', expr, tz }, Date.parse(after))
  expect(time && new Date(time).toISOString()).toBe(new Date(next).toISOString())
})

it.each(['0 7 * *', '60 * * * *', 'a b c d e', '0 7 * * 8', '*/0 * * * *'])('rejects the expression %s', (expr) => {
  expect(parseCron(expr)).toBeUndefined()
})
