import { onlineManager, QueryClient } from '@tanstack/react-query'
import { type AuthState, isSignedIn, useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { retainHiddenQueries } from './retain-hidden-queries'

const SECONDS = 1000

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      staleTime: 30 * SECONDS,
      gcTime: 300 * SECONDS,
      retry: 1,
      refetchOnWindowFocus: true,
      // `QueryInvalidationBridge` does that.
      refetchOnReconnect: false,
      // A query that fails without a connection waits for it and tries again. With `online` it wouldn't even start, which
      // hides loading states.
      networkMode: 'offlineFirst',
    },
  },
})

// "Online" means a connection to the gateway here, because browsers often report "offline" wrongly. Signed-out users
// need no connection.
onlineManager.setEventListener((setOnline) => {
  const follow = (session: AuthState) => setOnline(session.connected || !isSignedIn(session))
  follow(useAuthStore.getState())
  return useAuthStore.subscribe(follow)
})
// Before a refetch on reconnect or focus, the client would wait for all paused mutations. Here those are queued behind
// a running one, which may itself wait for that refetch: a deadlock.
queryClient.resumePausedMutations = async () => {}

onSessionChange(() => clearCache(queryClient))
retainHiddenQueries(queryClient)

/**
 * Clears the cache. Active queries can't be removed: they are reset, and refetched when the new session is connected.
 */
function clearCache(client: QueryClient) {
  const mutations = client.getMutationCache()
  // `clear()` would leave queued mutations pending forever. Once the running ones are removed, they start immediately
  // and reject with `SessionChangedError`.
  for (const mutation of mutations.getAll()) if (!mutation.state.isPaused) mutations.remove(mutation)
  void mutations.resumePausedMutations()
  client.removeQueries({ type: 'inactive' })
  for (const query of client.getQueryCache().getAll()) query.reset()
}
