import { CHANNEL_TYPES } from '@/channels/channel-types'
import { canonicalTimezone } from '@/foundation/format/zone-names'
import type { LocalTimeFormat } from '@/foundation/hooks/use-local-time'
import type { Texts } from '@/foundation/texts/use-texts'
import { type CronJob, type CronScheduleKind, knownTime } from './cron-job'
import { type CronScheduleFields, cronPresetFromExpr, isPositive, SYSTEM_ZONE } from './cron-schedule'

/** The result of `useCronTexts`. */
export interface CronTexts {
  t: T
  localTime: LocalTimeFormat
}

type T = Texts<'cron'>['t']

/** In the order of the menu. */
export const CRON_WEEKDAYS = [
  { value: '0', text: 'create.weekdaySunday' },
  { value: '1', text: 'create.weekdayMonday' },
  { value: '2', text: 'create.weekdayTuesday' },
  { value: '3', text: 'create.weekdayWednesday' },
  { value: '4', text: 'create.weekdayThursday' },
  { value: '5', text: 'create.weekdayFriday' },
  { value: '6', text: 'create.weekdaySaturday' },
] as const

function weekdayText(day: string, t: T): string {
  return t(CRON_WEEKDAYS.find(({ value }) => value === day)?.text ?? 'create.weekdayMonday')
}

/** "in 1d 3h", "overdue 5m" */
export function formatCountdown(nextRunAtMs: number | undefined, nowMs: number, t: T): string {
  const next = knownTime(nextRunAtMs)
  if (next === undefined) return t('status.noNextRun')
  const value = formatCountdownSpan(Math.abs(next - nowMs), t)
  return t(next >= nowMs ? 'status.countdown.in' : 'status.countdown.overdue', { value })
}

/** The two largest units, such as "1d 3h". */
function formatCountdownSpan(milliseconds: number, t: T): string {
  const seconds = Math.max(1, Math.floor(milliseconds / 1000))
  const parts = [
    ['days', Math.floor(seconds / 86_400)],
    ['hours', Math.floor((seconds % 86_400) / 3600)],
    ['minutes', Math.floor((seconds % 3600) / 60)],
    ['seconds', seconds % 60],
  ] as const
  return parts
    .filter(([, count]) => count > 0)
    .slice(0, 2)
    .map(([unit, count]) => t(`status.countdown.units.${unit}`, { count }))
    .join(' ')
}

const KIND_TITLES = {
  every: 'create.scheduleEveryTitle',
  cron: 'create.scheduleCronTitle',
  at: 'create.scheduleAtTitle',
} as const

export function cronScheduleKindTitle(kind: CronScheduleKind, t: T): string {
  return t(KIND_TITLES[kind] ?? KIND_TITLES.at)
}

/** Describes when a job runs, such as "Every Monday at 08:30 (Asia/Ho_Chi_Minh)". */
export function formatCronSchedule({ schedule }: Pick<CronJob, 'schedule'>, { t, localTime }: CronTexts): string {
  const { kind, everyMs, expr, tz, atMs } = schedule
  if (kind === 'every' && everyMs) return formatInterval(everyMs / 1000, t)
  if (kind === 'at' && atMs) return t('schedule.onceAt', { time: localTime(atMs, 'minute') })
  if (kind !== 'cron' || !expr) return t('schedule.unknown')
  const timezone = tz ? ` (${canonicalTimezone(tz)})` : ''
  const { cronPreset, cronTime: time, cronDayOfWeek, cronDayOfMonth } = cronPresetFromExpr(expr)
  switch (cronPreset) {
    case 'hourly':
      return t('schedule.cronHourly', { timezone })
    case 'daily':
      return t('schedule.cronDaily', { time, timezone })
    case 'weekly':
      return t('schedule.cronWeekly', { day: weekdayText(cronDayOfWeek, t), time, timezone })
    case 'monthly':
      return t('schedule.cronMonthly', { day: cronDayOfMonth, time, timezone })
    default:
      return t('schedule.cronExpression', { expr, timezone })
  }
}

function formatInterval(seconds: number, t: T): string {
  const inUnits = (length: number) => ({ count: Math.round((seconds / length) * 10) / 10 })
  if (seconds < 60) return t('schedule.everySeconds', inUnits(1))
  if (seconds < 3600) return t('schedule.everyMinutes', inUnits(60))
  if (seconds < 86_400) return t('schedule.everyHours', inUnits(3600))
  return t('schedule.everyDays', inUnits(86_400))
}

export function cronRunScheduleSummary(job: CronJob, texts: CronTexts): string {
  const mode = cronScheduleKindTitle(job.schedule.kind, texts.t)
  return texts.t('columns.runScheduleSummary', { mode, schedule: formatCronSchedule(job, texts) })
}

const EVERY = {
  seconds: 'schedule.everySeconds',
  minutes: 'schedule.everyMinutes',
  hours: 'schedule.everyHours',
  days: 'schedule.everyDays',
} as const

/** Describes a schedule while the user edits it. `systemLabel` names the server's time zone. */
export function cronSchedulePreview(fields: CronScheduleFields, systemLabel: string, texts: CronTexts): string {
  const { t, localTime } = texts
  const { scheduleKind, everyValue, everyUnit, atLocal, cronExpr, cronTime: time, cronDayOfMonth } = fields
  const pending = t('create.schedulePreviewPending')
  if (scheduleKind === 'every') return isPositive(everyValue) ? t(EVERY[everyUnit], { count: everyValue }) : pending
  if (scheduleKind === 'at') {
    const at = localTime(atLocal, 'minute')
    return at ? t('create.schedulePreviewAt', { time: at }) : pending
  }
  const timezone = fields.timezone === SYSTEM_ZONE ? systemLabel : canonicalTimezone(fields.timezone)
  switch (fields.cronPreset) {
    case 'hourly':
      return t('create.schedulePreviewHourly', { timezone })
    case 'daily':
      return t('create.schedulePreviewDaily', { time, timezone })
    case 'weekly':
      return t('create.schedulePreviewWeekly', { day: weekdayText(fields.cronDayOfWeek, t), time, timezone })
    case 'monthly':
      return t('create.schedulePreviewMonthly', { day: cronDayOfMonth, time, timezone })
    default:
      return cronExpr.trim() ? t('create.schedulePreviewCronCustom', { expr: cronExpr.trim(), timezone }) : pending
  }
}

/** Describes the destination of a job's output, such as "telegram-sales → chat-42". */
export function cronDeliveryText({ deliver, deliverChannel, deliverTo }: CronJob, t: T): string {
  if (!deliver) return t('delivery.none')
  const channel = deliverChannel?.trim() || t('delivery.dashboard')
  const target = deliverTo?.trim()
  return target ? `${channel} → ${target}` : channel
}

/** The channel type that a channel's name begins with, such as "telegram" for "telegram-sales". */
export function channelTypeFromName(channel: string): string | undefined {
  const name = channel.trim().toLowerCase()
  const isOf = (type: string) => name === type || name.startsWith(`${type}-`) || name.startsWith(`${type}_`)
  return CHANNEL_TYPES.find(({ value }) => isOf(value))?.value
}
