import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => void vi.useRealTimers())

const SENT = Date.parse('2027-01-01T12:00:00.500Z')

// Each response takes two seconds.
test.each([
  ['a slow response', ['12:00:00'], 0],
  ['a clock that is an hour fast', ['11:00:00'], -3_599_500],
  ['a clock that is an hour slow', ['13:00:00'], 3_597_500],
  ['a response from the cache', ['11:00:00', '12:00:01'], 0],
  ['a missing date', [''], 0],
])('estimates the server’s time with %s', async (_name, dates, difference) => {
  const { syncServerClock, serverTime } = await import('./server-clock')
  vi.useFakeTimers({ now: SENT + 2000 })
  for (const time of dates) syncServerClock(time && `2027-01-01T${time}Z`, SENT)
  expect(serverTime() - Date.now()).toBe(difference)
})
