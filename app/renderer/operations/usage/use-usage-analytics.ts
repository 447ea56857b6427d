import { keepPreviousData, type QueryKey, useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { Query } from '@/foundation/connection/http-client'
import { useHttp } from '@/foundation/connection/use-http'
import { filledRows, withoutNulls } from '@/foundation/data/without-nulls'
import type { UsageFilters } from './usage-filters'

/** One piece of the series. */
export interface UsageTimeseriesPoint {
  bucket_time: string
  input_tokens: number
  output_tokens: number
  cache_read_tokens: number
  request_count: number
  error_count: number
  llm_call_count: number
  tool_call_count: number
  /** In US dollars. */
  total_cost: number
  avg_duration_ms: number
  memory_docs: number
  memory_chunks: number
  knowledge_entities: number
  knowledge_relations: number
}

/** What one AI service, model or channel took. */
export interface UsageBreakdownRow {
  key: string
  request_count: number
  llm_call_count: number
  input_tokens: number
  output_tokens: number
  avg_duration_ms: number
  /** In US dollars. */
  total_cost: number
  /** In `currency`, US dollars without one. */
  cost_local?: number
  currency?: string
  /** Of models only. */
  model?: string
  provider?: string
}

export interface UsageTotals {
  requests: number
  input_tokens: number
  output_tokens: number
  /** In US dollars. */
  cost: number
  cost_local?: number
  currency?: string
  errors: number
  unique_users: number
  llm_calls: number
  tool_calls: number
  avg_duration_ms: number
  /** When the exchange rate behind `cost_local` was fetched. */
  fx_fetched_at?: string
}

export const EMPTY_USAGE_TOTALS: UsageTotals = {
  requests: 0,
  input_tokens: 0,
  output_tokens: 0,
  cost: 0,
  errors: 0,
  unique_users: 0,
  llm_calls: 0,
  tool_calls: 0,
  avg_duration_ms: 0,
}

const EMPTY_ROW: Partial<UsageBreakdownRow> = {
  request_count: 0,
  llm_call_count: 0,
  input_tokens: 0,
  output_tokens: 0,
  avg_duration_ms: 0,
  total_cost: 0,
}

const EMPTY_POINT: Partial<UsageTimeseriesPoint> = {
  ...EMPTY_ROW,
  cache_read_tokens: 0,
  error_count: 0,
  tool_call_count: 0,
  memory_docs: 0,
  memory_chunks: 0,
  knowledge_entities: 0,
  knowledge_relations: 0,
}

/** The window, and the one as long before it. */
export interface UsageSummary {
  current: UsageTotals
  previous: UsageTotals
}

function buildUsageQueryParams(filters: UsageFilters, extra: Query = {}): Query {
  const { from, to, period, agentId, provider, model, channel } = filters
  return { from, to, period, agent_id: agentId, provider, model, channel, ...extra }
}

/** All figures of the window. While others are fetched, the last ones stay. */
export function useUsageAnalytics(filters: UsageFilters) {
  const { granularity } = filters
  const timeseries = useUsageRead(filters, 'timeseries', granularity, ({ points }) => ({
    points: filledRows(points, EMPTY_POINT),
    granularity,
  }))
  const providers = useUsageRead(filters, 'breakdown', 'provider', readRows)
  const models = useUsageRead(filters, 'breakdown', 'model', readRows)
  const channels = useUsageRead(filters, 'breakdown', 'channel', readRows)
  const summary = useUsageRead(filters, 'summary', undefined, readSummary)
  const reads = [timeseries, providers, models, channels, summary]
  return {
    /** With the length of its pieces, since the former one stays for a while. */
    timeseries: timeseries.data ?? { points: NOTHING, granularity },
    providerBreakdown: providers.data ?? NOTHING,
    modelBreakdown: models.data ?? NOTHING,
    channelBreakdown: channels.data ?? NOTHING,
    summary: summary.data,
    /** The series is still that of the former filters. */
    isFormerSeries: timeseries.isPlaceholderData,
    /** Something has never been there yet. */
    loading: reads.some(({ data, isFetched }) => !data && !isFetched),
    error: reads.find(({ error }) => error)?.error,
    retry: () => Promise.all(reads.filter(({ error }) => error).map(({ refetch }) => refetch())),
  }
}

const NOTHING: never[] = []

/** The platform leaves out what is nothing, or says null. */
interface UsageAnswer {
  points?: UsageTimeseriesPoint[] | null
  rows?: UsageBreakdownRow[] | null
  current?: Partial<UsageTotals> | null
  previous?: Partial<UsageTotals> | null
}

/** A key is left out where there was none, as with requests through no channel. */
const readRows = ({ rows }: UsageAnswer) => filledRows(rows, { key: '', ...EMPTY_ROW })

function readSummary({ current, previous }: UsageAnswer): UsageSummary {
  const filled = (totals: Partial<UsageTotals> | null | undefined) => ({
    ...EMPTY_USAGE_TOTALS,
    ...withoutNulls(totals ?? {}),
  })
  return { current: filled(current), previous: filled(previous) }
}

function useUsageRead<Data>(
  filters: UsageFilters,
  what: 'timeseries' | 'breakdown' | 'summary',
  groupBy: string | undefined,
  read: (answer: UsageAnswer) => Data,
) {
  const http = useHttp()
  const { period, from, to, agentId, provider, model, channel } = filters
  const scope = [groupBy ?? period, from, to, agentId, provider, model, channel].map((value) => value ?? '')
  const queryKey: QueryKey = [...queryKeys.usage.all, what, ...scope]
  return useQuery({
    queryKey,
    queryFn: async () => {
      const query = buildUsageQueryParams(filters, { group_by: groupBy })
      return read((await http.get<UsageAnswer | null>(`/v1/usage/${what}`, query)) ?? {})
    },
    staleTime: 60_000,
    refetchOnWindowFocus: false,
    placeholderData: keepPreviousData,
  })
}
