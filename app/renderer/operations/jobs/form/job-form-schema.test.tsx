import { beforeAll, expect, it } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { toLocalDateTimeInput } from '../cron-schedule'
import { cronJobFormSchema } from './job-form-schema'
import { type CronJobFormValues, cronJobFormDefaults } from './job-values'

beforeAll(() => translator.load())

const VALID = { displayName: 'Morning', name: 'morning', message: 'Go', agentId: 'agent' }

it.each<[string, Partial<CronJobFormValues>, Partial<Record<keyof CronJobFormValues, string>>]>([
  ['a job every hour', {}, {}],
  ['a task of blanks', { message: '   ' }, {}],
  ['a bad expression behind an interval', { cronPreset: 'custom', cronExpr: 'x' }, {}],
  [
    'nothing at all',
    { displayName: ' ', name: '', message: '', agentId: '' },
    { displayName: 'Required', name: 'Required', message: 'Required', agentId: 'Required' },
  ],
  [
    'names that are too long or no code',
    { displayName: 'n'.repeat(256), name: '-morning' },
    { displayName: 'Must be 255 characters or fewer', name: 'Only lowercase letters, numbers, and hyphens' },
  ],
  ['no interval above 0', { everyValue: 0 }, { everyValue: 'Must be greater than 0' }],
  [
    'an emptied interval behind another kind',
    { everyValue: undefined, scheduleKind: 'cron' },
    { everyValue: 'Required' },
  ],
  [
    'four fields of an expression',
    { scheduleKind: 'cron', cronPreset: 'custom', cronExpr: '0 7 * *' },
    { cronExpr: 'Must have 5 cron fields' },
  ],
  [
    'the 32nd of every month at no time',
    { scheduleKind: 'cron', cronPreset: 'monthly', cronDayOfMonth: 32, cronTime: '' },
    { cronDayOfMonth: 'Required', cronTime: 'Required' },
  ],
  [
    'a run in the past',
    { scheduleKind: 'at', atLocal: toLocalDateTimeInput(Date.now() - 60_000) },
    { atLocal: 'Must be in the future' },
  ],
  ['a run on no date', { scheduleKind: 'at', atLocal: '2030-13-40T07:00' }, { atLocal: 'Invalid date/time' }],
  ['delivery to nowhere', { deliver: true }, { deliverChannel: 'Required', deliverTo: 'Required' }],
])('says what is wrong with %s', (_, values, problems) => {
  const { error } = cronJobFormSchema.safeParse({ ...cronJobFormDefaults(), ...VALID, ...values })
  expect(Object.fromEntries(error?.issues.map(({ path, message }) => [path.join('.'), message]) ?? [])).toEqual(
    problems,
  )
})
