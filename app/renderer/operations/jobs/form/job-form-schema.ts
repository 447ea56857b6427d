import { z } from 'zod'
import { isValidSlug } from '@/foundation/format/slugs'
import { type TextKey, translator } from '@/foundation/texts/translator'
import { clampCronField, hasFiveCronFields, isPositive } from '../cron-schedule'
import { MOST_LETTERS } from '../use-cron-job-changes'
import type { CronJobFormValues } from './job-values'

type Problem = TextKey<'cron'> extends infer Key ? (Key extends `validation.${infer Name}` ? Name : never) : never
type Problems = Partial<Record<keyof CronJobFormValues, Problem | false>>

/** What a new job must be like. */
export const cronJobFormSchema = z.custom<CronJobFormValues>().superRefine((values, context) => {
  const problems = { ...namingProblems(values), ...scheduleProblems(values), ...deliveryProblems(values) }
  for (const [field, problem] of Object.entries(problems))
    if (problem)
      context.addIssue({ code: 'custom', path: [field], message: translator.t(`cron:validation.${problem}`) })
})

function namingProblems({ name, displayName, message, agentId }: CronJobFormValues): Problems {
  return {
    name: nameProblem(name) ?? (!isValidSlug(name.trim()) && 'slug'),
    displayName: nameProblem(displayName),
    message: message === '' && 'required',
    agentId: isBlank(agentId),
  }
}

function nameProblem(name: string): Problem | undefined {
  if (!name.trim()) return 'required'
  return name.trim().length > MOST_LETTERS ? 'tooLong' : undefined
}

/** An interval must always be there; the other rules hold for the chosen kind of schedule only. */
function scheduleProblems(values: CronJobFormValues): Problems {
  const { scheduleKind, everyValue, cronPreset, cronExpr, cronTime, cronDayOfWeek, cronDayOfMonth, atLocal } = values
  const problems: Problems = { everyValue: everyValue === undefined && 'required' }
  if (scheduleKind === 'every') problems.everyValue ||= !isPositive(everyValue) && 'positive'
  else if (scheduleKind === 'at') {
    const time = Date.parse(atLocal)
    problems.atLocal = isBlank(atLocal) || (Number.isNaN(time) && 'invalidDate') || (time <= Date.now() && 'future')
  } else if (cronPreset === 'custom') {
    problems.cronExpr = isBlank(cronExpr) || (!hasFiveCronFields(cronExpr) && 'fiveFields')
  } else if (cronPreset !== 'hourly') {
    problems.cronTime = !/^\d\d:\d\d$/.test(cronTime) && 'required'
    if (cronPreset === 'weekly') problems.cronDayOfWeek = !isWithin(cronDayOfWeek, 0, 6) && 'required'
    if (cronPreset === 'monthly') problems.cronDayOfMonth = !isWithin(cronDayOfMonth, 1, 31) && 'required'
  }
  return problems
}

function deliveryProblems({ deliver, deliverChannel, deliverTo }: CronJobFormValues): Problems {
  return deliver ? { deliverChannel: isBlank(deliverChannel), deliverTo: isBlank(deliverTo) } : {}
}

function isBlank(text: string): 'required' | false {
  return !text.trim() && 'required'
}

function isWithin(value: string | number | undefined, min: number, max: number): boolean {
  return clampCronField(value, min, max, Number.NaN) === Number.parseInt(String(value), 10)
}
