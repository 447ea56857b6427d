import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useHttp } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'

/** Customer conversations with something unread; 0 while unknown. */
export function useInboxUnreadCount(): number {
  const http = useHttp()
  const cache = useQueryClient()
  const { data } = useQuery({
    queryKey: queryKeys.customerInbox.unreadTotal,
    queryFn: async () => {
      const query = { limit: '1', offset: '0' }
      const answer = await http.get<{ unread_total?: unknown }>('/v1/customer-inbox/conversations', query)
      return Math.max(0, Math.trunc(Number(answer.unread_total) || 0))
    },
  })
  useWsEvent<{ phase?: string }>(GATEWAY_EVENTS.CUSTOMER_INBOX_UPDATED, (event) => {
    if (event?.phase === 'aggregate') cache.invalidateQueries({ queryKey: queryKeys.customerInbox.unreadTotal })
  })
  return data ?? 0
}
