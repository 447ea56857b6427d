import type { Clients } from '@/foundation/connection/clients'
import type { AppRouter } from '@/foundation/screens/app-router'
import type { PrefetchContext, Screen } from '@/foundation/screens/screen'
import { whenContentLoaded } from '@/foundation/screens/when-content-loaded'
import { hasMinimumRole, isSignedIn, useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { useUiStore } from '@/foundation/session/ui-store'

/** How long the first render waits for the screen's code, in milliseconds. */
const MAX_CODE_WAIT = 1000

/**
 * In milliseconds. If connecting takes longer, prefetched responses are discarded: changes that were made before the
 * connection was established aren't announced.
 */
const MAX_CONNECTING_TIME = 5000

/**
 * Preloads the code of the requested screen while the connection is being established, and prefetches its data.
 * Resolves when there is enough to render.
 */
export async function prefetchFirstScreen(router: AppRouter, clients: Clients): Promise<void> {
  prefetchData(router, clients)
  const preload = screenOf(router)?.page.preload
  if (!preload) return
  if (isSignedIn(useAuthStore.getState()))
    await Promise.race([preload(), new Promise((resolve) => setTimeout(resolve, MAX_CODE_WAIT))])
  // Signed out: the code loads while the user enters the password.
  else void whenContentLoaded().then(preload)
}

type Member = Pick<PrefetchContext, 'tenantId' | 'canManage'>

function screenOf(router: AppRouter): Screen | undefined {
  return router.state.matches.at(-1)?.route.handle
}

function prefetchData(router: AppRouter, { ws, http }: Clients) {
  const [id = ''] = Object.values(router.state.matches.at(-1)?.params ?? {})
  const known = { id: encodeURIComponent(id), pageSize: useUiStore.getState().pageSize }
  const requestsFor = (member: Member) => {
    const { admin, prefetch } = screenOf(router) ?? {}
    return prefetch && (member.canManage || !admin) ? prefetch({ ...known, ...member }) : []
  }

  // The REST API needs a session, but no connection. Requests that are the same for every member are sent right away.
  // To find them, the requests of two made-up members are compared.
  const session = useAuthStore.getState()
  const [forAdmin = [], forOthers = []] = [
    { tenantId: 'a', canManage: true },
    { tenantId: 'b', canManage: false },
  ].map((member) => requestsFor(member).filter((request) => typeof request === 'string'))
  if (isSignedIn(session) && session.tenantSelected)
    for (const path of forAdmin) if (forOthers.includes(path)) http.prefetch(path)
  const startedAt = performance.now()

  const prefetchForMember = () => {
    const { connected, tenantId, role } = useAuthStore.getState()
    if (!connected || !tenantId) return
    stop()
    for (const request of requestsFor({ tenantId, canManage: hasMinimumRole(role, 'admin') })) {
      if (typeof request === 'string') http.prefetch(request)
      else ws.prefetch(...request)
    }
  }
  const stop = useAuthStore.subscribe(prefetchForMember)

  // Unused responses are outdated as soon as something changes or the user does something.
  const discard = () => {
    ws.clearPrefetched()
    http.clearPrefetched()
  }
  ws.on('*', discard)
  ws.subscribe(() => {
    if (ws.status !== 'connected' || performance.now() - startedAt > MAX_CONNECTING_TIME) discard()
  })
  // The responses belong to the previous user and workspace.
  onSessionChange(discard)
  for (const action of ['pointerdown', 'keydown']) addEventListener(action, discard, true)
}
