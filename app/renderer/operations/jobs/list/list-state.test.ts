import { expect, it } from 'vitest'
import type { CronJob } from '../cron-job'
import { filterCronJobs, sortCronJobs } from './arrange-jobs'
import { CRON_LIST_DEFAULTS, readCronListState, writeCronListState } from './list-state'

it.each([
  ['', ''],
  [
    'q= telegram &agent=a1&enabled=disabled&result=unknown&sort=next_run_asc&page=3&pageSize=50',
    'q=telegram&agent=a1&enabled=disabled&result=unknown&sort=next_run_asc&page=3&pageSize=50',
  ],
  ['agent=all&enabled=maybe&result=odd&sort=name&page=-2&pageSize=30', ''],
  ['page=2.9&pageSize=20', 'page=2'],
])('reads "%s" and writes "%s"', (params, written) => {
  expect(writeCronListState(readCronListState(new URLSearchParams(params), 20)).toString()).toBe(written)
})

it.each([
  ['', 50, 50],
  ['pageSize=100', 50, 100],
  ['pageSize=30', 50, 50],
  ['', 30, 20],
])('reads "%s" with a preferred page size of %s as %s jobs per page', (params, preferred, pageSize) => {
  expect(readCronListState(new URLSearchParams(params), preferred).pageSize).toBe(pageSize)
})

const job = (id: string, fields: Partial<CronJob>): CronJob => ({
  id,
  name: id,
  enabled: true,
  schedule: { kind: 'every', everyMs: 1000 },
  ...fields,
})
const JOBS = [
  job('late', { createdAtMs: 3, state: { nextRunAtMs: 30, lastStatus: 'pending' }, agentId: 'a1' }),
  job('never', { createdAtMs: 0, payload: { message: 'Ask on Telegram' } }),
  job('off', { createdAtMs: 1, enabled: false, state: { nextRunAtMs: 5, lastRunAtMs: 9, lastStatus: 'completed' } }),
  job('soon', {
    createdAtMs: 2,
    displayName: 'Éclair',
    state: { nextRunAtMs: 10, lastRunAtMs: 8, lastStatus: 'fail' },
  }),
]
const ids = (jobs: CronJob[]) => jobs.map(({ id }) => id).join(' ')

it.each([
  ['created_desc', 'late soon off never'],
  ['created_asc', 'off soon late never'],
  ['last_run_desc', 'off soon late never'],
  ['next_run_asc', 'soon late never off'],
  ['next_run_desc', 'late soon never off'],
] as const)('sorts by %s, with jobs that have no such time at the end', (sort, order) => {
  expect(ids(sortCronJobs(JOBS, sort))).toBe(order)
})

it.each([
  [{ result: 'unknown' }, 'late never'],
  [{ result: 'ok' }, 'off'],
  [{ enabled: 'disabled' }, 'off'],
  [{ agent: 'a1' }, 'late'],
  [{ search: ' TELEGRAM ' }, 'never'],
  [{ search: 'linh' }, 'late'],
  [{ search: 'éclair' }, 'soon'],
] as const)('filters by %o: %s', (filter, found) => {
  expect(
    ids(filterCronJobs(JOBS, { ...CRON_LIST_DEFAULTS, ...filter }, (id) => (id === 'a1' ? 'Linh' : undefined))),
  ).toBe(found)
})
