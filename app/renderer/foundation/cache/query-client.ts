import { QueryClient } from '@tanstack/react-query'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { keepHidden } from './keep-hidden'

const SECONDS = 1000

export const queryClient = new QueryClient({
  defaultOptions: {
    // `always`: a browser that thinks it is offline, often wrongly, would let loads wait without a word.
    queries: {
      staleTime: 30 * SECONDS,
      gcTime: 300 * SECONDS,
      retry: 1,
      refetchOnWindowFocus: true,
      refetchOnReconnect: true,
      networkMode: 'always',
    },
  },
})

// Before it refetches on focus or reconnect, the client would wait for all paused mutations. Here these only wait for
// their turn, maybe behind one that waits for such a refetch.
queryClient.resumePausedMutations = async () => {}

onSessionChange(() => emptyCache(queryClient))
keepHidden(queryClient)

/**
 * Forgets everything. What a mounted screen watches can't be removed from under it: it returns to its first state,
 * and is fetched once the connection of the new session stands.
 */
function emptyCache(client: QueryClient) {
  const mutations = client.getMutationCache()
  // `clear()` would leave those that wait for their turn pending forever. Without the running ones it is their turn at
  // once, and they reject with `SessionLeft`.
  for (const mutation of mutations.getAll()) if (!mutation.state.isPaused) mutations.remove(mutation)
  void mutations.resumePausedMutations()
  client.removeQueries({ type: 'inactive' })
  for (const query of client.getQueryCache().getAll()) query.reset()
}
