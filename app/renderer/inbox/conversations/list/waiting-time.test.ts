import { expect, test } from 'vitest'
import { formatWaitingTime, waitingSince } from './waiting-time'

const T0 = '2025-03-03T08:00:00Z'

test.each([
  [{ lastInboundAt: T0 }, true],
  [{ lastInboundAt: T0, lastOutboundAt: '2025-03-03T07:59:00Z' }, true],
  // Times in another time zone and with fractions of a second.
  [{ lastInboundAt: T0, lastOutboundAt: '2025-03-03T14:59:59.5+07:00' }, true],
  [{ lastInboundAt: T0, lastOutboundAt: '2025-03-03T15:00:01+07:00' }, false],
  [{ lastInboundAt: T0, mode: 'ai' as const }, false],
  [{ lastOutboundAt: T0 }, false],
])('%j: the customer is waiting: %s', (times, isWaiting) => {
  expect(waitingSince({ mode: 'human', ...times })).toBe(isWaiting ? T0 : undefined)
})

test.each([
  [-1, ''],
  [-0.9, 'waiting.now'],
  [0.9, 'waiting.now'],
  [59, '59 waiting.minutes'],
  [60, '1 waiting.hours'],
  [24 * 60 - 1, '23 waiting.hours'],
  [24 * 60, '1 waiting.days'],
])('formats a waiting time of %d minutes as "%s"', (minutes, text) => {
  const t = (key: string, values?: { count?: number }) =>
    [values?.count, key].filter((part) => part !== undefined).join(' ')
  expect(formatWaitingTime(T0, t, Date.parse(T0) + minutes * 60_000)).toBe(text)
})
