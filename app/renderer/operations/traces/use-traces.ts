import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { usePages } from '@/foundation/data/use-pages'
import type { SpanType, Trace, TraceDetail, TraceError } from './trace'

interface TraceListFilter {
  agentId?: string
  userId?: string
  status?: string
  /** NAME of the channel instance. */
  channel?: string
}

interface TraceErrorFilter extends TraceListFilter {
  toolName?: string
  spanType?: SpanType | ''
  /** ISO times. */
  from?: string
  to?: string
}

interface TraceListOptions {
  /** Else the preference that all lists share. */
  pageSize?: number
}

/** The agents' runs, the newest first. Whatever runs, ends or is recorded refreshes them. */
export function useTraces(filter: TraceListFilter = {}, options: TraceListOptions = {}) {
  const http = useHttp()
  return usePages({
    ...options,
    queryKey: (request) => [...queryKeys.traces.all, { ...filter, ...request }],
    load: async ({ limit, offset }) => {
      const query = { ...queryOf(filter), limit: String(limit), offset: String(offset) }
      const answer = await http.get<{ traces?: Trace[] | null; total?: number } | undefined>('/v1/traces', query)
      return { items: answer?.traces ?? [], total: answer?.total ?? 0 }
    },
    staleTime: 0,
  })
}

/** What went wrong in them: failed runs and failed steps. */
export function useTraceErrors(filter: TraceErrorFilter = {}, options: TraceListOptions = {}) {
  const http = useHttp()
  return usePages({
    ...options,
    queryKey: (request) => [...queryKeys.traces.all, 'errors', { ...filter, ...request }],
    load: async ({ limit, offset }) => {
      const { toolName: tool_name, spanType: span_type, from, to } = filter
      const query = { ...queryOf(filter), tool_name, span_type, from, to, limit: String(limit), offset: String(offset) }
      const answer = await http.get<{ errors?: TraceError[] | null; total?: number } | undefined>(
        '/v1/traces/errors',
        query,
      )
      return { items: answer?.errors ?? [], total: answer?.total ?? 0 }
    },
    staleTime: 0,
  })
}

function queryOf({ agentId, userId, status, channel }: TraceListFilter) {
  return { agent_id: agentId, user_id: userId, status, channel }
}

/** One run with all its steps. It is read again while it goes on, and whenever any run ends. */
export function useTrace(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: queryKeys.traces.detail(id),
    queryFn: () => http.get<TraceDetail>(`/v1/traces/${pathSegment(id)}`),
    staleTime: 0,
    // Thousands of steps: not kept once nobody looks at them.
    gcTime: 0,
  })
}
