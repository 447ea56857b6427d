import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => void vi.useRealTimers())

const SENT = Date.parse('2027-01-01T12:00:00.500Z')

// Each answer takes two seconds.
test.each([
  ['the way of an answer', ['12:00:00'], 0],
  ['a clock that is fast by an hour', ['11:00:00'], -3_599_500],
  ['a clock that is slow by an hour', ['13:00:00'], 3_597_500],
  ['an answer that the browser had kept', ['11:00:00', '12:00:01'], 0],
  ['no time', [''], 0],
])('the server’s time after %s', async (_name, told, apart) => {
  const { hearServerTime, serverTime } = await import('./server-clock')
  vi.useFakeTimers({ now: SENT + 2000 })
  for (const time of told) hearServerTime(time && `2027-01-01T${time}Z`, SENT)
  expect(serverTime() - Date.now()).toBe(apart)
})
