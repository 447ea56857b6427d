import { expect, test } from 'vitest'
import { formatCurrencyAmount, slicesOf, trendPercent, usageCsv } from './usage-figures'
import { computePeriodRange } from './usage-period'
import type { UsageBreakdownRow, UsageTimeseriesPoint } from './use-usage-analytics'

test.each([
  ['Asia/Ho_Chi_Minh', '2026-05-10T18:30:00.000Z', '2026-05-10T17:00:00.000Z'],
  ['Asia/Ho_Chi_Minh', '2026-05-10T17:00:00.000Z', '2026-05-10T17:00:00.000Z'],
  ['America/New_York', '2026-03-08T20:00:00.000Z', '2026-03-08T05:00:00.000Z'],
  ['America/New_York', '2026-11-02T04:59:00.000Z', '2026-11-01T04:00:00.000Z'],
  // Daylight saving time begins at midnight there, so the day begins at 1 a.m.
  ['America/Santiago', '2026-09-06T15:00:00.000Z', '2026-09-06T04:00:00.000Z'],
])('today in %s at %s began at %s', (zone, now, from) => {
  expect(computePeriodRange('today', zone, new Date(now))).toEqual({ from, to: now, granularity: 'hour' })
})

test('calculates no trend without previous data, and formats amounts in their currency', () => {
  expect([trendPercent(50, 40), trendPercent(30, 40), trendPercent(5, 0)]).toEqual([25, -25, undefined])
  expect(formatCurrencyAmount(1234.56, 'VND')).toMatch(/1.235/)
  expect(formatCurrencyAmount(2, 'no currency')).toBe('$2.00')
})

test('combines only the small slices', () => {
  const rows = (count: number) =>
    Array.from({ length: count }, (_, index) => ({ key: `m${index}`, llm_call_count: index + 1 }) as UsageBreakdownRow)
  expect(slicesOf(rows(8), 'llm_call_count', 'Other')).toHaveLength(8)
  expect(slicesOf(rows(10), 'llm_call_count', 'Other').at(-1)).toEqual({ name: 'Other', value: 3, isRest: true })
  expect(slicesOf([...rows(1), ...rows(2)], 'llm_call_count', 'Other')).toEqual([
    { name: 'm0', value: 2 },
    { name: 'm1', value: 2 },
  ])
})

test('exports unformatted numbers as CSV', () => {
  const point = { bucket_time: '2026-05-10T00:00:00Z', input_tokens: 12345, total_cost: 0.1 } as UsageTimeseriesPoint
  expect(usageCsv([point]).split('\n')[1]).toBe('2026-05-10T00:00:00Z,12345,,,,,,0.100000')
})
