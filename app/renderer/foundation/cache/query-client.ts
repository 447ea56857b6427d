import { QueryClient } from '@tanstack/react-query'
import { onSessionChange } from '@/foundation/session/on-session-change'

const SECONDS = 1000

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { staleTime: 30 * SECONDS, gcTime: 300 * SECONDS, retry: 1, refetchOnWindowFocus: true },
  },
})

onSessionChange(() => emptyCache(queryClient))

/**
 * Forgets everything. What a mounted screen watches can't be removed from under it: it returns to its first state,
 * and is fetched once the connection of the new session stands.
 */
export function emptyCache(client: QueryClient) {
  client.getMutationCache().clear()
  client.removeQueries({ type: 'inactive' })
  for (const query of client.getQueryCache().getAll()) query.reset()
}
