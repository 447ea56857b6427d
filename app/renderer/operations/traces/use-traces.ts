import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import type { SpanType, Trace, TraceDetail, TraceError } from './trace'

interface TraceListFilter {
  agentId?: string
  userId?: string
  status?: string
  /** The name of the channel instance, not its id. */
  channel?: string
}

interface TraceErrorFilter extends TraceListFilter {
  toolName?: string
  spanType?: SpanType | ''
  /** In ISO 8601, like `to`. */
  from?: string
  to?: string
}

interface TraceListOptions {
  /** Default: the user's preferred size for all lists. */
  pageSize?: number
}

/** The agents' runs, newest first. Events refetch them when a run starts, changes or ends. */
export function useTraces(filter: TraceListFilter = {}, options: TraceListOptions = {}) {
  const http = useHttp()
  return usePaginatedQuery({
    ...options,
    queryKey: (request) => [...queryKeys.traces.all, { ...filter, ...request }],
    queryFn: async ({ limit, offset }) => {
      const query = { ...queryOf(filter), limit: String(limit), offset: String(offset) }
      const response = await http.get<{ traces?: Trace[] | null; total?: number } | undefined>('/v1/traces', query)
      return { items: response?.traces ?? [], total: response?.total ?? 0 }
    },
    staleTime: 0,
  })
}

/** Failed runs and failed steps. */
export function useTraceErrors(filter: TraceErrorFilter = {}, options: TraceListOptions = {}) {
  const http = useHttp()
  return usePaginatedQuery({
    ...options,
    queryKey: (request) => [...queryKeys.traces.all, 'errors', { ...filter, ...request }],
    queryFn: async ({ limit, offset }) => {
      const { toolName: tool_name, spanType: span_type, from, to } = filter
      const query = { ...queryOf(filter), tool_name, span_type, from, to, limit: String(limit), offset: String(offset) }
      const response = await http.get<{ errors?: TraceError[] | null; total?: number } | undefined>(
        '/v1/traces/errors',
        query,
      )
      return { items: response?.errors ?? [], total: response?.total ?? 0 }
    },
    staleTime: 0,
  })
}

function queryOf({ agentId, userId, status, channel }: TraceListFilter) {
  return { agent_id: agentId, user_id: userId, status, channel }
}

/** One run with all its steps. Events refetch it while it is active, and whenever any run ends. */
export function useTrace(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: queryKeys.traces.detail(id),
    queryFn: () => http.get<TraceDetail>(`/v1/traces/${pathSegment(id)}`),
    staleTime: 0,
    // A trace can have thousands of steps, so it is removed from the cache when the dialog closes.
    gcTime: 0,
  })
}
