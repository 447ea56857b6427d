import { expect, test } from 'vitest'
import type { CronJob } from '../jobs/cron-job'
import type { Trace } from '../traces/trace'
import { ADMIN_RULES, isFailedJob } from './admin-attention'
import { buildAttentionItems } from './attention'
import { formatUptime } from './uptime'
import type { OverviewData } from './use-overview-data'

const NOTHING = { isAdmin: true, lastUpdated: 1, traces: [], channelInstances: [] } as unknown as OverviewData
const reported = (data: Partial<OverviewData>) =>
  buildAttentionItems({ ...NOTHING, ...data }, (key) => key, data.isAdmin === false ? undefined : ADMIN_RULES).map(
    ({ id, severity, count }) => [id, severity, count],
  )
const traces = (...statuses: string[]) => statuses.map((status) => ({ status }) as Trace)
const usage = (used: number, limit: number) => ({ entries: [{ userId: 'u', day: { used, limit } }] })

test.each<[string, Partial<OverviewData>, unknown[]]>([
  ['that all is well', {}, [['all-good', 'success', undefined]]],
  ['nothing before everything has loaded', { lastUpdated: undefined }, []],
  ['nothing after a partial failure', { failure: new Error() }, []],
  ['a degraded database', { health: { database: 'degraded' } }, [['database', 'critical', undefined]]],
  [
    'no degraded database to members',
    { health: { database: 'degraded' }, isAdmin: false },
    [['all-good', 'success', undefined]],
  ],
  [
    'the number of unhealthy channels, with the worst severity',
    { channels: { a: { state: 'degraded' }, b: { state: 'failed' }, c: { state: 'failed', enabled: false } } },
    [['channels-attention', 'critical', 2]],
  ],
  ['a user at 85 % of the quota', { quota: usage(85, 100), isAdmin: false }, [['quota-warning', 'warning', 1]]],
  ['no user below 85 % or without a limit', { quota: usage(84, 100) }, [['all-good', 'success', undefined]]],
  [
    'failed runs rather than active ones',
    { traces: traces('running', 'error') },
    [['traces-error', 'warning', undefined]],
  ],
  ['active runs', { traces: traces('running', 'completed') }, [['traces-running', 'info', undefined]]],
])('reports %s', (_name, data, items) => {
  expect(reported(data)).toEqual(items)
})

test('a job has failed if it is enabled and its last run was unsuccessful', () => {
  const job = (enabled: boolean, lastStatus?: string) => isFailedJob({ enabled, state: { lastStatus } } as CronJob)
  expect([job(true, ' Running '), job(true, 'timeout'), job(false, 'error'), job(true)]).toEqual([
    false,
    true,
    false,
    false,
  ])
})

test('formats the uptime', () => {
  expect([undefined, 59_000, 3_720_000, 90_061_000].map(formatUptime)).toEqual(['--', '0m', '1h 2m', '1d 1h'])
})
