import { expect, it } from 'vitest'
import { formatRunDuration, hasFailed } from './run-entry'

it.each([
  ['ok', undefined, false],
  ['success', 'completed', false],
  ['ok', 'validation_failed', true],
  ['ok', 'failed', true],
  ['completed', undefined, true],
])('takes a run of status "%s" and outcome %s for failed: %s', (status, executionStatus, failed) => {
  expect(hasFailed({ ts: 1, status, executionStatus })).toBe(failed)
})

it.each([
  [undefined, '-'],
  [0, '-'],
  [999, '999ms'],
  [1500, '1.5s'],
  [59_999, '60.0s'],
  [60_000, '1.0m'],
  [90_000, '1.5m'],
])('writes %s ms as %s', (milliseconds, text) => {
  expect(formatRunDuration(milliseconds)).toBe(text)
})
