import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import type { UsageFilters } from './usage-filters'

/** The usage of one session. */
export interface UsageRecord {
  agentId: string
  model: string
  provider: string
  channel?: string
  inputTokens: number
  outputTokens: number
}

/** The usage per session in the selected period, in pages. Only the agent filter applies. */
export function useUsageRecords({ agentId, from, to }: UsageFilters) {
  const ws = useWs()
  return usePaginatedQuery({
    queryKey: ({ limit, offset }) => [...queryKeys.usage.all, 'records', agentId ?? '', from, to, limit, offset],
    queryFn: async ({ limit, offset }) => {
      const response = await ws.call<{ records?: UsageRecord[] | null; total?: number | null } | null>('usage.get', {
        ...(agentId && { agentId }),
        limit,
        offset,
        from,
        to,
      })
      return { items: normalizeRows(response?.records, {}), total: response?.total ?? 0 }
    },
  })
}
