import { z } from 'zod'
import { serverTime } from '@/foundation/connection/server-clock'
import { isValidSlug } from '@/foundation/format/slugs'
import { isValidTimezone } from '@/foundation/format/time-zones'
import { type TextKey, translator } from '@/foundation/texts/translator'
import {
  type CronScheduleFields,
  clampCronField,
  cronScheduleTimezone,
  hasFiveCronFields,
  isPositive,
} from '../cron-schedule'
import { MAX_NAME_LENGTH } from '../use-cron-job-changes'
import type { CronJobEditValues, CronJobFormValues } from './job-values'

type Problems<Values> = Partial<Record<keyof Values, TextKey<'cron'> | false>>

/** Validates the form for a new job. */
export const cronJobFormSchema = schemaOf<CronJobFormValues>((values) => ({
  ...namingProblems(values),
  ...scheduleProblems(values),
  ...deliveryProblems(values),
}))

/** Validates what is needed to send the edits of an existing job. The server checks the rest. */
export const cronJobEditSchema = schemaOf<CronJobEditValues>((values) => {
  const { displayName, timezone, scheduleKind, everyValue, atLocal } = values
  const zone = cronScheduleTimezone(timezone)
  return {
    displayName: !displayName.trim() && 'rename.emptyError',
    everyValue: scheduleKind === 'every' && !isPositive(everyValue) && 'validation.interval',
    atLocal: scheduleKind === 'at' && Number.isNaN(Date.parse(atLocal)) && 'validation.runTime',
    ...(scheduleKind === 'cron' && calendarProblems(values)),
    timezone: zone !== undefined && !isValidTimezone(zone) && 'detail.invalidTimezone',
  }
})

function schemaOf<Values>(problemsOf: (values: Values) => Problems<Values>) {
  return z.custom<Values>().superRefine((values, context) => {
    for (const [field, problem] of Object.entries(problemsOf(values)) as [string, TextKey<'cron'> | false][])
      if (problem) context.addIssue({ code: 'custom', path: [field], message: translator.t(`cron:${problem}`) })
  })
}

function namingProblems({ name, displayName, message, agentId }: CronJobFormValues): Problems<CronJobFormValues> {
  return {
    name: nameProblem(name) || (!isValidSlug(name.trim()) && 'validation.slug'),
    displayName: nameProblem(displayName),
    message: message === '' && 'validation.required',
    agentId: isBlank(agentId),
  }
}

function nameProblem(name: string) {
  return isBlank(name) || (name.trim().length > MAX_NAME_LENGTH && 'validation.tooLong')
}

/** The interval is always required. The other fields are only validated for their kind of schedule. */
function scheduleProblems(values: CronJobFormValues): Problems<CronScheduleFields> {
  const { scheduleKind, everyValue, cronPreset, cronExpr, atLocal } = values
  const problems: Problems<CronScheduleFields> = { everyValue: everyValue === undefined && 'validation.required' }
  if (scheduleKind === 'every') problems.everyValue ||= !isPositive(everyValue) && 'validation.positive'
  else if (scheduleKind === 'at') {
    const time = Date.parse(atLocal)
    problems.atLocal =
      isBlank(atLocal) ||
      (Number.isNaN(time) && 'validation.invalidDate') ||
      (time <= serverTime() && 'validation.future')
  } else if (cronPreset === 'custom')
    problems.cronExpr = isBlank(cronExpr) || (!hasFiveCronFields(cronExpr) && 'validation.fiveFields')
  else Object.assign(problems, calendarProblems(values))
  return problems
}

/** Each preset requires different fields. */
function calendarProblems(values: CronScheduleFields): Problems<CronScheduleFields> {
  const { cronPreset, cronTime, cronDayOfWeek, cronDayOfMonth } = values
  const hasTime = cronPreset === 'daily' || cronPreset === 'weekly' || cronPreset === 'monthly'
  return {
    cronTime: hasTime && !/^\d\d:\d\d$/.test(cronTime) && 'validation.required',
    cronDayOfWeek: cronPreset === 'weekly' && !isWithin(cronDayOfWeek, 0, 6) && 'validation.required',
    cronDayOfMonth: cronPreset === 'monthly' && !isWithin(cronDayOfMonth, 1, 31) && 'validation.required',
  }
}

function deliveryProblems({ deliver, deliverChannel, deliverTo }: CronJobFormValues): Problems<CronJobFormValues> {
  return deliver ? { deliverChannel: isBlank(deliverChannel), deliverTo: isBlank(deliverTo) } : {}
}

function isBlank(text: string) {
  return !text.trim() && 'validation.required'
}

function isWithin(value: string | number | undefined, min: number, max: number): boolean {
  return clampCronField(value, min, max, Number.NaN) === Number.parseInt(String(value), 10)
}
