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

type FieldErrors<Values> = Partial<Record<keyof Values, TextKey<'cron'> | false>>

/** Validates the form for a new job. */
export const cronJobFormSchema = schemaOf<CronJobFormValues>((values) => ({
  ...nameErrors(values),
  ...scheduleErrors(values),
  ...deliveryErrors(values),
}))

/** Validates what is needed to send the edits of an existing job. The server checks the rest. */
export const cronJobEditSchema = schemaOf<CronJobEditValues>((values) => {
  const { displayName, timezone, scheduleKind, everyValue, atLocal } = values
  const zone = cronScheduleTimezone(timezone)
  return {
    displayName: !displayName.trim() && 'rename.emptyError',
    everyValue: scheduleKind === 'every' && !isPositive(everyValue) && 'validation.interval',
    atLocal: scheduleKind === 'at' && Number.isNaN(Date.parse(atLocal)) && 'validation.runTime',
    ...(scheduleKind === 'cron' && calendarErrors(values)),
    timezone: zone !== undefined && !isValidTimezone(zone) && 'detail.invalidTimezone',
  }
})

function schemaOf<Values>(validate: (values: Values) => FieldErrors<Values>) {
  return z.custom<Values>().superRefine((values, context) => {
    for (const [field, error] of Object.entries(validate(values)) as [string, TextKey<'cron'> | false][])
      if (error) context.addIssue({ code: 'custom', path: [field], message: translator.t(`cron:${error}`) })
  })
}

function nameErrors({ name, displayName, message, agentId }: CronJobFormValues): FieldErrors<CronJobFormValues> {
  return {
    name: nameError(name) || (!isValidSlug(name.trim()) && 'validation.slug'),
    displayName: nameError(displayName),
    message: message === '' && 'validation.required',
    agentId: blankError(agentId),
  }
}

function nameError(name: string) {
  return blankError(name) || (name.trim().length > MAX_NAME_LENGTH && 'validation.tooLong')
}

/** The interval is always required. The other fields are only validated for their kind of schedule. */
function scheduleErrors(values: CronJobFormValues): FieldErrors<CronScheduleFields> {
  const { scheduleKind, everyValue, cronPreset, cronExpr, atLocal } = values
  const errors: FieldErrors<CronScheduleFields> = { everyValue: everyValue === undefined && 'validation.required' }
  if (scheduleKind === 'every') errors.everyValue ||= !isPositive(everyValue) && 'validation.positive'
  else if (scheduleKind === 'at') {
    const time = Date.parse(atLocal)
    errors.atLocal =
      blankError(atLocal) ||
      (Number.isNaN(time) && 'validation.invalidDate') ||
      (time <= serverTime() && 'validation.future')
  } else if (cronPreset === 'custom')
    errors.cronExpr = blankError(cronExpr) || (!hasFiveCronFields(cronExpr) && 'validation.fiveFields')
  else Object.assign(errors, calendarErrors(values))
  return errors
}

/** Each preset requires different fields. */
function calendarErrors(values: CronScheduleFields): FieldErrors<CronScheduleFields> {
  const { cronPreset, cronTime, cronDayOfWeek, cronDayOfMonth } = values
  const hasTime = cronPreset === 'daily' || cronPreset === 'weekly' || cronPreset === 'monthly'
  return {
    cronTime: hasTime && !/^\d\d:\d\d$/.test(cronTime) && 'validation.required',
    cronDayOfWeek: cronPreset === 'weekly' && !isWithin(cronDayOfWeek, 0, 6) && 'validation.required',
    cronDayOfMonth: cronPreset === 'monthly' && !isWithin(cronDayOfMonth, 1, 31) && 'validation.required',
  }
}

function deliveryErrors({ deliver, deliverChannel, deliverTo }: CronJobFormValues): FieldErrors<CronJobFormValues> {
  return deliver ? { deliverChannel: blankError(deliverChannel), deliverTo: blankError(deliverTo) } : {}
}

function blankError(text: string) {
  return !text.trim() && 'validation.required'
}

function isWithin(value: string | number | undefined, min: number, max: number): boolean {
  return clampCronField(value, min, max, Number.NaN) === Number.parseInt(String(value), 10)
}
