import { type QueryClient, QueryObserver } from '@tanstack/react-query'
import { useAuthStore } from '@/foundation/session/auth-store'

/**
 * Keeps the data of the current screen in the cache while a lost connection hides the screen. A hidden screen doesn't
 * observe its queries, so they would be garbage-collected, and forms within the loaded data would lose their edits.
 */
export function retainHiddenQueries(client: QueryClient) {
  let unsubscribes: (() => void)[] = []
  function release() {
    // The connection was lost again.
    if (useAuthStore.getState().isOffline) return
    for (const unsubscribe of unsubscribes) unsubscribe()
    unsubscribes = []
  }
  useAuthStore.subscribe((now, before) => {
    if (now.isOffline === before.isOffline) return
    // By then the screen is visible again and observes its queries itself.
    if (!now.isOffline) setTimeout(release)
    else unsubscribes.push(...activeQueries(client).map((query) => observe(client, query)))
  })
}

function activeQueries(client: QueryClient) {
  return client.getQueryCache().findAll({ predicate: (query) => query.getObserversCount() > 0 })
}

function observe(client: QueryClient, { options, queryKey }: ReturnType<typeof activeQueries>[number]) {
  return new QueryObserver(client, { ...options, queryKey, enabled: false }).subscribe(() => {})
}
