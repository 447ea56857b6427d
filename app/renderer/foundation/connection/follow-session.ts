import { type AuthState, type AuthStore, isStorable, type TenantSummary } from '@/foundation/session/auth-store'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import type { GatewayClient } from './gateway-client'
import { reloadForNewVersion } from './reload-for-new-version'
import { signOut } from './sign-out'

const TENANTS_RETRY = 3_000

/**
 * Keeps the connection where the session is: it connects while somebody is signed in, anew for another user or
 * workspace, and at once when network, computer or tab come back. Returns a function that ends it.
 */
export function followSession(session: AuthStore, ws: GatewayClient): () => void {
  const follow = (now: AuthState, before: AuthState) => {
    if (isStorable(now) && (!isStorable(before) || isElsewhere(now, before))) ws.connect()
    else if (!isStorable(now) && isStorable(before)) ws.disconnect()
    else if (now.authGeneration !== before.authGeneration && ws.status === 'unreachable') ws.retry()
    else if (now.connected && !before.connected) {
      reloadForNewVersion(now.serverInfo?.version)
      void listTenants(session, ws)
    }
  }
  const wake = () => {
    // A tab that was frozen has missed what the others did.
    session.getState().readStored()
    ws.wake()
  }
  const endings = [
    session.subscribe(follow),
    ws.on('tenant.access.revoked', () => void signOut(session, { isRevoked: true })),
    listen(window, 'online', wake),
    // Links are opened in further tabs.
    listen(window, 'focus', () => session.getState().offerTenant()),
    listen(document, 'visibilitychange', () => document.hidden || wake()),
    listen(window, 'storage', (event) => {
      const { key } = event as StorageEvent
      if (key === null || key === STORAGE_KEYS.AUTH) session.getState().readStored()
    }),
    () => ws.disconnect(),
  ]
  if (isStorable(session.getState())) ws.connect()
  return () => {
    for (const end of endings) end()
  }
}

/** Another user, or another workspace than the connection speaks for. */
function isElsewhere(now: AuthState, before: AuthState): boolean {
  const hasMoved = now.tenantSlug !== before.tenantSlug && now.tenantSlug !== now.boundTenant?.slug
  return now.userId !== before.userId || hasMoved
}

/** Without this list nobody without a chosen workspace gets any further, so it is asked for until it comes. */
async function listTenants(session: AuthStore, ws: GatewayClient) {
  const { boundTenant } = session.getState()
  while (boundTenant && session.getState().boundTenant === boundTenant) {
    if (
      await readTenants(session, ws).then(
        () => true,
        () => false,
      )
    )
      return
    await new Promise((resolve) => setTimeout(resolve, TENANTS_RETRY))
  }
}

/** Asks which workspaces the member has. One may have been bought, restored or shared since they were last asked for. */
export async function readTenants(session: AuthStore, ws: GatewayClient) {
  const { boundTenant } = session.getState()
  const { tenants } = await ws.call<{ tenants?: TenantSummary[] | null }>('tenants.mine')
  if (session.getState().boundTenant === boundTenant) session.getState().setTenants(tenants ?? [])
}

function listen(target: EventTarget, name: string, handler: (event: Event) => void): () => void {
  target.addEventListener(name, handler)
  return () => target.removeEventListener(name, handler)
}
