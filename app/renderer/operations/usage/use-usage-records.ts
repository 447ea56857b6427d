import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { usePages } from '@/foundation/data/use-pages'
import { filledRows } from '@/foundation/data/without-nulls'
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
  return usePages({
    queryKey: ({ limit, offset }) => [...queryKeys.usage.all, 'records', agentId ?? '', from, to, limit, offset],
    load: async ({ limit, offset }) => {
      const response = await ws.call<{ records?: UsageRecord[] | null; total?: number | null } | null>('usage.get', {
        ...(agentId && { agentId }),
        limit,
        offset,
        from,
        to,
      })
      return { items: filledRows(response?.records, {}), total: response?.total ?? 0 }
    },
  })
}
