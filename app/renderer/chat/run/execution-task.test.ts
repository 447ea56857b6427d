import { describe, expect, it } from 'vitest'
import {
  availableActions,
  type ExecutionTask,
  type ExecutionTaskDetail,
  type ExecutionTaskEventPayload,
  isSessionTaskEvent,
  taskAfterEvent,
} from './execution-task'
import { displayLabel, humanizeLabel, taskLabel } from './task-labels'

it.each<[ExecutionTaskEventPayload | null, boolean]>([
  [{ session_key: 'a', channel: 'ws' }, true],
  [{ session_key: 'a' }, true],
  [{ session_key: 'a', channel: 'zalo_oa' }, false],
  [{ session_key: 'b' }, false],
  [{}, false],
  [null, false],
])('accepts only events of the open conversation: %j', (event, isTaken) => {
  expect(isSessionTaskEvent(event, 'a')).toBe(isTaken)
})

it('merges an event into the known task', () => {
  const stored: ExecutionTask = { taskId: 't', status: 'pending', goal: 'Move', planRevision: 2, progressPercent: 40 }
  const event = { status: 'in_progress', progress_percent: 0, run_id: 'r', timestamp: '2026-03-01T00:00:00Z' }
  expect(taskAfterEvent('t', event, stored)).toMatchObject({
    status: 'in_progress',
    goal: 'Move',
    planRevision: 2,
    progressPercent: 0,
    activeRunId: 'r',
    createdAt: '2026-03-01T00:00:00Z',
  })
  expect(taskAfterEvent('t', {}, undefined)).toMatchObject({ status: 'unknown', createdAt: '1970-01-01T00:00:00.000Z' })
})

describe('the available actions of a task', () => {
  const approval = { approvalId: 'a', status: 'pending' }
  it.each<[string, Partial<ExecutionTaskDetail>, string[]]>([
    ['in_progress', {}, ['cancel']],
    ['blocked', {}, ['cancel', 'resume']],
    ['stale', { approvals: [{ ...approval, status: 'denied' }] }, ['cancel', 'resume']],
    ['blocked', { approvals: [approval], blocker: { code: 'approval_required' } }, ['cancel', 'deny', 'approve']],
    ['blocked', { blocker: { code: 'action_approval_required' } }, ['cancel']],
    [' Completed ', {}, []],
  ])('when %s with %j', (status, fields, actions) => {
    expect(availableActions({ task: { taskId: 't', status }, steps: [], ...fields })).toEqual(actions)
  })
})

it.each([
  ['awaiting_approval', 'Awaiting approval'],
  ['reused.active--task', 'Reused active task'],
  ['find a date', 'Find a date'],
  ['Move Gò Vấp', 'Move Gò Vấp'],
  ['  ', ''],
  [undefined, ''],
])('shows %j as %j', (value, label) => {
  expect(displayLabel(value)).toBe(label)
})

it('humanizes values without a translation, and keeps empty ones empty', () => {
  const tOr = (_key: string, otherwise: string) => otherwise
  expect(taskLabel(tOr, 'executionTask.status', 'on_hold')).toBe(humanizeLabel('on_hold'))
  expect(taskLabel(tOr, 'executionTask.status', '')).toBe('')
})
