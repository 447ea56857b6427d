import { type QueryClient, QueryObserver } from '@tanstack/react-query'
import { useAuthStore } from '@/foundation/session/auth-store'

/**
 * A lost connection hides the screen, which then watches nothing. Without this the cache would let go of what it
 * showed, and with it would go the forms that stand within loaded data.
 */
export function keepHidden(client: QueryClient) {
  let stops: (() => void)[] = []
  function release() {
    // Lost again.
    if (useAuthStore.getState().isAway) return
    for (const stop of stops) stop()
    stops = []
  }
  useAuthStore.subscribe((now, before) => {
    if (now.isAway === before.isAway) return
    // By then the screen, which is shown again at once, watches by itself.
    if (!now.isAway) setTimeout(release)
    else stops.push(...watched(client).map((query) => watch(client, query)))
  })
}

function watched(client: QueryClient) {
  return client.getQueryCache().findAll({ predicate: (query) => query.getObserversCount() > 0 })
}

function watch(client: QueryClient, { options, queryKey }: ReturnType<typeof watched>[number]) {
  return new QueryObserver(client, { ...options, queryKey, enabled: false }).subscribe(() => {})
}
