import { expect, it } from 'vitest'
import { type CronJob, cronJobStatus, cronLastResult, normalizeCronPayload, normalizeCronStatus } from './cron-job'

const NOW = 1_800_000_000_000

const job = (fields: Partial<CronJob>): CronJob => ({
  id: 'one',
  name: 'one',
  enabled: true,
  schedule: { kind: 'every', everyMs: 1000 },
  ...fields,
})

// The three functions accept different spellings of a status.
it.each([
  // lastStatus, normalizeCronStatus, cronLastResult, cronJobStatus
  ['ok', 'ok', 'ok', 'ok'],
  ['success', 'ok', 'ok', 'ok'],
  [' Completed ', 'ok', 'ok', 'unknown'],
  ['fail', 'error', 'error', 'unknown'],
  ['failed', 'error', 'error', 'error'],
  ['running', 'running', 'running', 'running'],
  ['pending', 'pending', 'unknown', 'pending'],
  ['overdue', 'overdue', 'unknown', 'unknown'],
  ['odd', 'unknown', 'unknown', 'unknown'],
  ['', undefined, 'unknown', 'unknown'],
  [undefined, undefined, 'unknown', 'unknown'],
])('reads the status "%s" as %s, %s and %s', (lastStatus, byItself, lastResult, whole) => {
  expect(normalizeCronStatus(lastStatus)).toBe(byItself)
  expect(cronLastResult(job({ state: { lastStatus } }))).toBe(lastResult)
  expect(cronJobStatus(job({ state: { lastStatus } }), NOW)).toBe(whole)
})

it('shows a disabled job as disabled even if overdue, and an overdue one as overdue even while it runs', () => {
  const late = job({ state: { nextRunAtMs: NOW, lastStatus: 'running' } })
  expect(cronJobStatus(late, NOW)).toBe('overdue')
  expect(cronJobStatus(late, NOW - 1)).toBe('running')
  expect(cronJobStatus({ ...late, enabled: false }, NOW)).toBe('disabled')
})

it.each([
  [undefined, { kind: 'agent_turn', message: '' }],
  [
    { message: 'Go', command: 'x' },
    { kind: 'agent_turn', message: 'Go', command: 'x' },
  ],
  [{ kind: 'agent_turn' }, { kind: 'agent_turn', message: '' }],
  [
    { kind: 'system_event', message: 'Go' },
    { kind: 'system_event', message: 'Go' },
  ],
])('completes the payload %o', (payload, complete) => {
  expect(normalizeCronPayload(payload)).toEqual(complete)
})
