import { expect, test } from 'vitest'
import { formatCountdown } from './use-countdown'

test.each([
  [-5, '00:00'],
  [0, '00:00'],
  [59, '00:59'],
  [725, '12:05'],
  [3600, '01:00:00'],
  [3725, '01:02:05'],
  [360_000, '100:00:00'],
  [Number.NaN, '00:00'],
])('%i seconds read %s', (seconds, text) => {
  expect(formatCountdown(seconds)).toBe(text)
})
