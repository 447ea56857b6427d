import { useHttp } from '@/foundation/connection/use-http'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'

/** An entry of the audit log: who did what. */
export interface ActivityLogEntry {
  id: string
  action: string
  actor_type: string
  actor_id: string
  entity_type?: string
  entity_id?: string
  ip_address?: string
  created_at: string
}

interface ActivityLogFilter {
  action?: string
  entity_type?: string
}

export function useActivityLog(filter: ActivityLogFilter) {
  const http = useHttp()
  return usePaginatedQuery({
    queryKey: (request) => ['activity', { ...filter, ...request }],
    queryFn: async ({ limit, offset }) => {
      const query = { ...filter, limit: String(limit), offset: String(offset) }
      const response = await http.get<{ logs?: ActivityLogEntry[] | null; total?: number } | undefined>(
        '/v1/activity',
        query,
      )
      return { items: response?.logs ?? [], total: response?.total ?? 0 }
    },
    staleTime: 0,
  })
}
