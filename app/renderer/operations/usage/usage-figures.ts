import { formatUsd } from '@/foundation/format/money'
import type { UsageBreakdownRow, UsageTimeseriesPoint } from './use-usage-analytics'

/** The change from the previous period, in percent. Undefined if the previous value was 0. */
export function trendPercent(current: number, previous: number): number | undefined {
  return previous === 0 ? undefined : ((current - previous) / previous) * 100
}

export function formatCurrencyAmount(amount: number | undefined, currency = 'USD'): string {
  if (amount === undefined || amount === null) return formatUsd(0)
  try {
    const maximumFractionDigits = currency === 'VND' ? 0 : 2
    return amount.toLocaleString(undefined, { style: 'currency', currency, maximumFractionDigits })
  } catch {
    return formatUsd(amount)
  }
}

/** The share of failed requests in percent, with one decimal. */
export function errorRate({ error_count, request_count }: UsageTimeseriesPoint): number {
  return request_count ? Math.round((error_count / request_count) * 1000) / 10 : 0
}

interface Slice {
  name: string
  value: number
  /** Can't be used as a filter: either the sum of all small slices, or a value without a name. */
  isRest?: boolean
}

const DONUT_TOP_N = 8

/**
 * The slices of a donut chart, largest first, with the small ones combined. Models with the same name share a slice
 * even if their providers differ, because a click filters by name.
 */
export function slicesOf(
  rows: UsageBreakdownRow[],
  metric: 'request_count' | 'llm_call_count',
  restName: string,
): Slice[] {
  const values = new Map<string, number>()
  for (const row of rows) values.set(row.key, (values.get(row.key) ?? 0) + row[metric])
  const slices: Slice[] = [...values].map(([name, value]) =>
    name ? { name, value } : { name: '—', value, isRest: true },
  )
  slices.sort((one, other) => other.value - one.value)
  const rest = slices.splice(DONUT_TOP_N)
  if (rest.length === 0) return slices
  return [...slices, { name: restName, value: rest.reduce((sum, { value }) => sum + value, 0), isRest: true }]
}

const HEADER = 'Date,Input Tokens,Output Tokens,Requests,LLM Calls,Tool Calls,Errors,Cost'

export function usageCsv(points: UsageTimeseriesPoint[]): string {
  const lines = points.map((point) =>
    [
      ...[point.bucket_time, point.input_tokens, point.output_tokens, point.request_count],
      ...[point.llm_call_count, point.tool_call_count, point.error_count, point.total_cost.toFixed(6)],
    ].join(','),
  )
  return [HEADER, ...lines].join('\n')
}
