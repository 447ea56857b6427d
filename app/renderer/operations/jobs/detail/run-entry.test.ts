import { expect, it } from 'vitest'
import { hasFailed } from './run-entry'

it.each([
  ['ok', undefined, false],
  ['success', 'completed', false],
  ['ok', 'validation_failed', true],
  ['ok', 'failed', true],
  ['completed', undefined, true],
])('treats a run with status "%s" and execution status %s as failed: %s', (status, executionStatus, failed) => {
  expect(hasFailed({ ts: 1, status, executionStatus })).toBe(failed)
})
