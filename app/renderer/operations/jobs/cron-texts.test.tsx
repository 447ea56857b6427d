import { beforeAll, expect, it } from 'vitest'
import { TIME_FORMATS } from '@/foundation/format/dates'
import { type TextKey, translator } from '@/foundation/texts/translator'
import type { CronJob, CronSchedule } from './cron-job'
import { type CronScheduleFields, cronScheduleFields } from './cron-schedule'
import {
  type CronTexts,
  channelTypeFromName,
  cronDeliveryText,
  cronSchedulePreview,
  formatCountdown,
  formatCronSchedule,
} from './cron-texts'

const texts: CronTexts = {
  t: (key, values) => translator.t(`cron:${key as TextKey<'cron'>}`, values),
  localTime: (date, form = 'full') => TIME_FORMATS[form](date, 'auto', 'en'),
}

beforeAll(() => translator.load())

const JOB: CronJob = { id: '1', name: 'one', enabled: true, schedule: { kind: 'every' } }
const NOON = new Date(2026, 2, 4, 12, 0).getTime()

it.each<[CronSchedule, string]>([
  [{ kind: 'every', everyMs: 45_000 }, 'Every 45 seconds'],
  [{ kind: 'every', everyMs: 90_000 }, 'Every 1.5 minutes'],
  [{ kind: 'every', everyMs: 100_000 }, 'Every 1.7 minutes'],
  [{ kind: 'every', everyMs: 86_400_000 }, 'Every day'],
  [{ kind: 'cron', expr: '0 * * * *' }, 'Every hour at minute 0'],
  [{ kind: 'cron', expr: '30 8 * * 1', tz: 'Asia/Ho_Chi_Minh' }, 'Every Monday at 08:30 (Asia/Ho_Chi_Minh)'],
  [{ kind: 'cron', expr: '0 9 * * 7' }, 'Every Sunday at 09:00'],
  [{ kind: 'cron', expr: '5 7 31 * *' }, 'Day 31 of the month at 07:05'],
  [{ kind: 'cron', expr: '*/5 * * * *', tz: 'UTC' }, '*/5 * * * * (UTC)'],
  [{ kind: 'at', atMs: NOON }, 'Once at Mar 4, 2026, 12:00 PM'],
  [{ kind: 'at' }, 'Unknown schedule'],
  [{ kind: 'every' }, 'Unknown schedule'],
])('describes the schedule %o', (schedule, text) => {
  expect(formatCronSchedule({ schedule }, texts).replaceAll('\u202f', ' ')).toBe(text)
})

it.each([
  [undefined, 'No next run'],
  [0, 'No next run'],
  [NOON + 90_061_000, 'in 1d 1h'],
  [NOON + 86_700_000, 'in 1d 5m'],
  [NOON, 'in 1s'],
  [NOON - 500, 'overdue 1s'],
])('formats the countdown to %s as "%s"', (next, text) => {
  expect(formatCountdown(next, NOON, texts.t)).toBe(text)
})

it.each<[Partial<CronScheduleFields>, string]>([
  [{ everyValue: 2.5, everyUnit: 'hours' }, 'Every 2.5 hours'],
  [{ everyValue: 1, everyUnit: 'hours' }, 'Every hour'],
  [{ everyValue: undefined }, 'Select a valid schedule'],
  [{ scheduleKind: 'cron', cronPreset: 'weekly', cronDayOfWeek: '0' }, 'Every Sunday at 00:00 (System)'],
  [{ scheduleKind: 'cron', cronPreset: 'custom', cronExpr: ' ', timezone: 'UTC' }, 'Select a valid schedule'],
  [{ scheduleKind: 'cron', cronPreset: 'custom', cronExpr: '1 2 3 4 5' }, 'Schedule: 1 2 3 4 5 (System)'],
  [{ scheduleKind: 'at', atLocal: '' }, 'Select a valid schedule'],
])('previews the schedule of %o', (fields, text) => {
  expect(cronSchedulePreview({ ...cronScheduleFields(JOB), ...fields }, 'System', texts)).toBe(text)
})

it.each<[Partial<CronJob>, string]>([
  [{ deliverChannel: 'club' }, 'No delivery'],
  [{ deliver: true, deliverChannel: 'telegram-sales', deliverTo: 'chat-42' }, 'telegram-sales → chat-42'],
  [{ deliver: true, deliverChannel: ' ' }, 'Dashboard'],
])('describes the delivery of %o', (job, text) => {
  expect(cronDeliveryText({ ...JOB, ...job }, texts.t)).toBe(text)
})

it.each([
  ['Telegram-sales', 'telegram'],
  ['zalo_oa-shop', 'zalo_oa'],
  ['slack', 'slack'],
  ['slacker', undefined],
  ['', undefined],
])('derives the type of the channel "%s": %s', (name, type) => {
  expect(channelTypeFromName(name)).toBe(type)
})
