import { expect, test } from 'vitest'
import type { CronJob } from '../jobs/cron-job'
import type { Trace } from '../traces/trace'
import { ADMIN_RULES, isFailedJob } from './admin-attention'
import { buildAttentionItems } from './attention'
import { formatUptime } from './uptime'
import type { OverviewData } from './use-overview-data'

const NOTHING = { isAdmin: true, lastUpdated: 1, traces: [], channelInstances: [] } as unknown as OverviewData
const told = (data: Partial<OverviewData>) =>
  buildAttentionItems({ ...NOTHING, ...data }, (key) => key, data.isAdmin === false ? undefined : ADMIN_RULES).map(
    ({ id, severity, count }) => [id, severity, count],
  )
const traces = (...statuses: string[]) => statuses.map((status) => ({ status }) as Trace)
const usage = (used: number, limit: number) => ({ entries: [{ userId: 'u', day: { used, limit } }] })

test.each<[string, Partial<OverviewData>, unknown[]]>([
  ['nothing', {}, [['all-good', 'success', undefined]]],
  ['nothing yet', { lastUpdated: undefined }, []],
  ['a refresh that failed in part', { failure: new Error() }, []],
  ['an ill database', { health: { database: 'degraded' } }, [['database', 'critical', undefined]]],
  [
    'an ill database, to others than admins',
    { health: { database: 'degraded' }, isAdmin: false },
    [['all-good', 'success', undefined]],
  ],
  [
    'channels, the worst first',
    { channels: { a: { state: 'degraded' }, b: { state: 'failed' }, c: { state: 'failed', enabled: false } } },
    [['channels-attention', 'critical', 2]],
  ],
  ['a user at 85 %', { quota: usage(85, 100), isAdmin: false }, [['quota-warning', 'warning', 1]]],
  ['a user below, and one without a limit', { quota: usage(84, 100) }, [['all-good', 'success', undefined]]],
  ['failures before runs', { traces: traces('running', 'error') }, [['traces-error', 'warning', undefined]]],
  ['runs', { traces: traces('running', 'completed') }, [['traces-running', 'info', undefined]]],
])('tells of %s', (_name, data, items) => {
  expect(told(data)).toEqual(items)
})

test('a job has failed when it is on and its last run went wrong', () => {
  const job = (enabled: boolean, lastStatus?: string) => isFailedJob({ enabled, state: { lastStatus } } as CronJob)
  expect([job(true, ' Running '), job(true, 'timeout'), job(false, 'error'), job(true)]).toEqual([
    false,
    true,
    false,
    false,
  ])
})

test('says how long the system is up', () => {
  expect([undefined, 59_000, 3_720_000, 90_061_000].map(formatUptime)).toEqual(['--', '0m', '1h 2m', '1d 1h'])
})
