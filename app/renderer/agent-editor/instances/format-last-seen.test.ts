import { expect, test } from 'vitest'
import { formatLastSeen } from './format-last-seen'

const ago = (milliseconds: number) => new Date(Date.now() - milliseconds).toISOString()

test.each([
  [-90_000, 'just now'],
  [59_000, 'just now'],
  [61_000, '1m ago'],
  [3_599_000, '59m ago'],
  [3_601_000, '1h ago'],
  [86_401_000, '1d ago'],
  [604_799_000, '6d ago'],
  [604_801_000, new Date(Date.now() - 604_801_000).toLocaleDateString()],
])('%i ms ago reads "%s"', (elapsed, text) => {
  expect(formatLastSeen(ago(elapsed))).toBe(text)
})
