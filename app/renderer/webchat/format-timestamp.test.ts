import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { formatTimestamp } from './format-timestamp'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2027, 2, 5, 0, 30) })
})
afterEach(() => {
  vi.useRealTimers()
})

it('includes the date only if it is not today', () => {
  const [today, yesterday] = [new Date(2027, 2, 5, 0, 7), new Date(2027, 2, 4, 23, 59)]
  expect(formatTimestamp(today.toISOString(), 'vi-VN')).toEqual({ iso: today.toISOString(), label: '00:07' })
  expect(formatTimestamp(yesterday.getTime(), 'en-US')?.label).toBe('03/04, 11:59 PM')
})

it.each([undefined, null, '', ' ', 'soon', true])('returns undefined for %j', (raw) => {
  expect(formatTimestamp(raw, 'en-US')).toBeUndefined()
})
