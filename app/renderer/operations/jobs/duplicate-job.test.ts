import { expect, it } from 'vitest'
import { duplicateCronDisplayName, duplicateCronName, duplicateOf, scheduleForDuplicate } from './duplicate-job'

const NOW = 1_800_000_000_000

it.each([
  ['daily-report', [], 'daily-report-copy'],
  ['daily-report', ['daily-report-copy'], 'daily-report-copy-2'],
  ['daily-report-copy-2', ['daily-report-copy-2'], 'daily-report-copy'],
  [' ', [], 'cron-job-copy'],
])('names the copy of "%s", with %o taken: %s', (name, taken, copy) => {
  expect(duplicateCronName(name, taken)).toBe(copy)
})

it.each([
  ['Morning', [], 'Morning (copy)'],
  ['Morning (Copy 3)', [' Morning (copy) ', ''], 'Morning (copy 2)'],
  ['(copy)', [], 'Cron job (copy)'],
])('labels the copy of "%s", with %o taken: %s', (label, taken, copy) => {
  expect(duplicateCronDisplayName(label, taken)).toBe(copy)
})

it('schedules the copy of a past one-time job ten minutes from now', () => {
  expect(scheduleForDuplicate({ kind: 'at', atMs: NOW }, NOW)).toEqual({ kind: 'at', atMs: NOW + 600_000 })
  expect(scheduleForDuplicate({ kind: 'at', atMs: NOW + 1 }, NOW)).toEqual({ kind: 'at', atMs: NOW + 1 })
  expect(scheduleForDuplicate({ kind: 'every', everyMs: 5 }, NOW)).toEqual({ kind: 'every', everyMs: 5 })
})

it('copies the delivery target only if the job delivers, and never the conversation id', () => {
  const target = { deliverChannel: 'club', deliverTo: '7', deliverPeerKind: 'group', deliveryConversationId: 'c' }
  const job = { id: '1', name: 'a', enabled: true, schedule: { kind: 'every' as const, everyMs: 5 }, ...target }
  const { deliveryConversationId, ...copied } = target
  expect(duplicateOf({ ...job, deliver: true }, [])).toMatchObject(copied)
  expect(duplicateOf({ ...job, deliver: true }, [])).not.toHaveProperty('deliveryConversationId')
  expect(duplicateOf(job, [])).not.toHaveProperty('deliverTo')
})
