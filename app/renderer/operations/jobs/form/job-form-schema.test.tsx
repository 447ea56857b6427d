import { beforeAll, expect, it } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { toLocalDateTimeInput } from '../cron-schedule'
import { cronJobFormSchema } from './job-form-schema'
import { type CronJobFormValues, cronJobFormDefaults } from './job-values'

beforeAll(() => translator.load())

const VALID = { displayName: 'Morning', name: 'morning', message: 'Go', agentId: 'agent' }

it.each<[string, Partial<CronJobFormValues>, Partial<Record<keyof CronJobFormValues, string>>]>([
  ['a job every hour', {}, {}],
  ['a message of spaces', { message: '   ' }, {}],
  ['an invalid expression that another kind of schedule hides', { cronPreset: 'custom', cronExpr: 'x' }, {}],
  [
    'empty fields',
    { displayName: ' ', name: '', message: '', agentId: '' },
    { displayName: 'Required', name: 'Required', message: 'Required', agentId: 'Required' },
  ],
  [
    'a name that is too long and an invalid slug',
    { displayName: 'n'.repeat(256), name: '-morning' },
    { displayName: 'Must be 255 characters or fewer', name: 'Only lowercase letters, numbers, and hyphens' },
  ],
  ['an interval of 0', { everyValue: 0 }, { everyValue: 'Must be greater than 0' }],
  [
    'an empty interval that another kind of schedule hides',
    { everyValue: undefined, scheduleKind: 'cron' },
    { everyValue: 'Required' },
  ],
  [
    'an expression with four fields',
    { scheduleKind: 'cron', cronPreset: 'custom', cronExpr: '0 7 * *' },
    { cronExpr: 'Must have 5 cron fields' },
  ],
  [
    'an invalid day of the month and no time',
    { scheduleKind: 'cron', cronPreset: 'monthly', cronDayOfMonth: 32, cronTime: '' },
    { cronDayOfMonth: 'Required', cronTime: 'Required' },
  ],
  [
    'a run in the past',
    { scheduleKind: 'at', atLocal: toLocalDateTimeInput(Date.now() - 60_000) },
    { atLocal: 'Must be in the future' },
  ],
  ['a run on an invalid date', { scheduleKind: 'at', atLocal: '2030-13-40T07:00' }, { atLocal: 'Invalid date/time' }],
  ['delivery without a target', { deliver: true }, { deliverChannel: 'Required', deliverTo: 'Required' }],
])('reports the errors of %s', (_, values, errors) => {
  const { error } = cronJobFormSchema.safeParse({ ...cronJobFormDefaults(), ...VALID, ...values })
  expect(Object.fromEntries(error?.issues.map(({ path, message }) => [path.join('.'), message]) ?? [])).toEqual(errors)
})
