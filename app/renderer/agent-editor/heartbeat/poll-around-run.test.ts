import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pollAroundRun } from './poll-around-run'

const SECOND = 1000
const DAY = 86_400 * SECOND

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

test.each([
  { name: 'in ten minutes', dueIn: 600 * SECOND, first: 601 * SECOND },
  { name: 'beyond the longest delay of a timer', dueIn: 60 * DAY, first: 60 * DAY + SECOND },
  { name: 'that is overdue', dueIn: -30 * SECOND, first: 0 },
])('for a run $name, fetches on time and then every five seconds until stopped', ({ dueIn, first }) => {
  const fetch = vi.fn()
  const stop = pollAroundRun(new Date(Date.now() + dueIn).toISOString(), fetch)
  if (first > 0) {
    vi.advanceTimersByTime(first - 1)
    expect(fetch).not.toHaveBeenCalled()
    vi.advanceTimersByTime(1)
  }
  expect(fetch).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(10 * SECOND)
  expect(fetch).toHaveBeenCalledTimes(3)
  stop()
  vi.advanceTimersByTime(DAY)
  expect(fetch).toHaveBeenCalledTimes(3)
})

test('never fetches for an invalid time', () => {
  const fetch = vi.fn()
  pollAroundRun('soon', fetch)
  vi.advanceTimersByTime(DAY)
  expect(fetch).not.toHaveBeenCalled()
})
