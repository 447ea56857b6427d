import { onlineManager, QueryClient } from '@tanstack/react-query'
import { type AuthState, isStorable, useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { keepHidden } from './keep-hidden'

const SECONDS = 1000

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: 30 * SECONDS,
      gcTime: 300 * SECONDS,
      retry: 1,
      refetchOnWindowFocus: true,
      // `QueryInvalidationBridge` refetches everything then.
      refetchOnReconnect: false,
      // A query that fails without a connection waits for it and tries again. With `online` it wouldn't even start, which
      // hides loading states.
      networkMode: 'offlineFirst',
    },
  },
})

// The browser often thinks that it is offline when it isn't. Nobody who is signed out waits for a connection.
onlineManager.setEventListener((setOnline) => {
  const follow = (session: AuthState) => setOnline(session.connected || !isStorable(session))
  follow(useAuthStore.getState())
  return useAuthStore.subscribe(follow)
})
// Before it refetches on reconnect or focus, the client would wait for all paused mutations. Here these only wait for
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
