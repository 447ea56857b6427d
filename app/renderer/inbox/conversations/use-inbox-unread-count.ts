import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-http'
import { CONVERSATIONS_PATH } from './conversations-path'

/** The number of customer conversations with unread messages; undefined until it is loaded. */
export function useInboxUnreadCount(): number | undefined {
  const http = useHttp()
  const { data } = useQuery({
    queryKey: queryKeys.customerInbox.unreadTotal,
    queryFn: async () => {
      const query = { limit: '1', offset: '0' }
      const response = await http.get<{ unread_total?: unknown }>(CONVERSATIONS_PATH, query)
      return Math.max(0, Math.trunc(Number(response.unread_total) || 0))
    },
  })
  return data
}
