import { keepPreviousData, type QueryKey, useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { QueryParams } from '@/foundation/connection/http-client'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows, withoutNulls } from '@/foundation/data/normalize-rows'
import type { UsageFilters } from './usage-filters'

/** The usage within one hour or day. */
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

/** The usage of one provider, model or channel. */
export interface UsageBreakdownRow {
  key: string
  request_count: number
  llm_call_count: number
  input_tokens: number
  output_tokens: number
  avg_duration_ms: number
  /** In US dollars. */
  total_cost: number
  /** In `currency`, or in US dollars if that is undefined. */
  cost_local?: number
  currency?: string
  /** Only set for models. */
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

/** The totals of the selected period, and of the preceding one with the same length. */
export interface UsageSummary {
  current: UsageTotals
  previous: UsageTotals
}

function buildUsageQueryParams(filters: UsageFilters, extra: QueryParams = {}): QueryParams {
  const { from, to, period, agentId, provider, model, channel } = filters
  return { from, to, period, agent_id: agentId, provider, model, channel, ...extra }
}

/** The data for all charts and totals. While new filters are loading, the previous data is kept. */
export function useUsageAnalytics(filters: UsageFilters) {
  const { granularity } = filters
  const timeseries = useUsageQuery(filters, 'timeseries', granularity, ({ points }) => ({
    points: normalizeRows(points, EMPTY_POINT),
    granularity,
  }))
  const providers = useUsageQuery(filters, 'breakdown', 'provider', readRows)
  const models = useUsageQuery(filters, 'breakdown', 'model', readRows)
  const channels = useUsageQuery(filters, 'breakdown', 'channel', readRows)
  const summary = useUsageQuery(filters, 'summary', undefined, readSummary)
  const queries = [timeseries, providers, models, channels, summary]
  return {
    /** Includes the granularity, because the previous series stays visible while another one is loading. */
    timeseries: timeseries.data ?? { points: NOTHING, granularity },
    providerBreakdown: providers.data ?? NOTHING,
    modelBreakdown: models.data ?? NOTHING,
    channelBreakdown: channels.data ?? NOTHING,
    summary: summary.data,
    /** The series still belongs to the previous filters. */
    isPreviousSeries: timeseries.isPlaceholderData,
    /** Some of the data has never been fetched. */
    loading: queries.some(({ data, isFetched }) => !data && !isFetched),
    error: queries.find(({ error }) => error)?.error,
    retry: () => Promise.all(queries.filter(({ error }) => error).map(({ refetch }) => refetch())),
  }
}

const NOTHING: never[] = []

/** The server omits empty values or sends null. */
interface UsageResponse {
  points?: UsageTimeseriesPoint[] | null
  rows?: UsageBreakdownRow[] | null
  current?: Partial<UsageTotals> | null
  previous?: Partial<UsageTotals> | null
}

/** Requests without a channel, for example, have no key. */
const readRows = ({ rows }: UsageResponse) => normalizeRows(rows, { key: '', ...EMPTY_ROW })

function readSummary({ current, previous }: UsageResponse): UsageSummary {
  const filled = (totals: Partial<UsageTotals> | null | undefined) => ({
    ...EMPTY_USAGE_TOTALS,
    ...withoutNulls(totals ?? {}),
  })
  return { current: filled(current), previous: filled(previous) }
}

function useUsageQuery<Data>(
  filters: UsageFilters,
  endpoint: 'timeseries' | 'breakdown' | 'summary',
  groupBy: string | undefined,
  read: (response: UsageResponse) => Data,
) {
  const http = useHttp()
  const { period, from, to, agentId, provider, model, channel } = filters
  const scope = [groupBy ?? period, from, to, agentId, provider, model, channel].map((value) => value ?? '')
  const queryKey: QueryKey = [...queryKeys.usage.all, endpoint, ...scope]
  return useQuery({
    queryKey,
    queryFn: async () => {
      const query = buildUsageQueryParams(filters, { group_by: groupBy })
      return read((await http.get<UsageResponse | null>(`/v1/usage/${endpoint}`, query)) ?? {})
    },
    staleTime: 60_000,
    refetchOnWindowFocus: false,
    placeholderData: keepPreviousData,
  })
}
