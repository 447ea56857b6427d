import { expect, it } from 'vitest'
import { hasFailed } from './run-entry'

it.each([
  ['ok', undefined, false],
  ['success', 'completed', false],
  ['ok', 'validation_failed', true],
  ['ok', 'failed', true],
  ['completed', undefined, true],
])('takes a run of status "%s" and outcome %s for failed: %s', (status, executionStatus, failed) => {
  expect(hasFailed({ ts: 1, status, executionStatus })).toBe(failed)
})
