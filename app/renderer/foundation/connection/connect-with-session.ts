import { type AuthState, type AuthStore, isSignedIn, type TenantSummary } from '@/foundation/session/auth-store'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import type { GatewayClient } from './gateway-client'
import { reloadForNewVersion } from './reload-for-new-version'
import { signOut } from './sign-out'

const TENANTS_RETRY = 3_000

/**
 * Connects to the gateway while a user is signed in. It reconnects for another user or workspace, and immediately when
 * the network, the computer or the tab becomes active again. Returns a function that disconnects.
 */
export function connectWithSession(session: AuthStore, ws: GatewayClient): () => void {
  const follow = (now: AuthState, before: AuthState) => {
    if (isSignedIn(now) && (!isSignedIn(before) || needsOtherConnection(now, before))) ws.connect()
    else if (!isSignedIn(now) && isSignedIn(before)) ws.disconnect()
    else if (now.authGeneration !== before.authGeneration && ws.status === 'unreachable') ws.retry()
    else if (now.connected && !before.connected) {
      reloadForNewVersion(now.serverInfo?.version)
      void loadTenants(session, ws)
    }
  }
  const wake = () => {
    // A frozen tab has missed the changes that other tabs have stored.
    session.getState().syncFromStorage()
    ws.wake()
  }
  const cleanups = [
    session.subscribe(follow),
    ws.on('tenant.access.revoked', () => void signOut(session, { isRevoked: true })),
    listen(window, 'online', wake),
    // The user may open a link in a new tab, which starts in the workspace that was stored last.
    listen(window, 'focus', () => session.getState().shareTenantWithNewTabs()),
    listen(document, 'visibilitychange', () => document.hidden || wake()),
    listen(window, 'storage', (event) => {
      const { key } = event as StorageEvent
      if (key === null || key === STORAGE_KEYS.AUTH) session.getState().syncFromStorage()
    }),
    () => ws.disconnect(),
  ]
  if (isSignedIn(session.getState())) ws.connect()
  return () => {
    for (const cleanUp of cleanups) cleanUp()
  }
}

/** Whether the user has changed, or the workspace to one that the connection doesn't belong to. */
function needsOtherConnection(now: AuthState, before: AuthState): boolean {
  const hasOtherTenant = now.tenantSlug !== before.tenantSlug && now.tenantSlug !== now.boundTenant?.slug
  return now.userId !== before.userId || hasOtherTenant
}

/** Loads the user's workspaces, and retries until it succeeds: without the list, users can't choose a workspace. */
async function loadTenants(session: AuthStore, ws: GatewayClient) {
  const { boundTenant } = session.getState()
  while (boundTenant && session.getState().boundTenant === boundTenant) {
    try {
      return await refetchTenants(session, ws)
    } catch {
      await new Promise((resolve) => setTimeout(resolve, TENANTS_RETRY))
    }
  }
}

/** Refetches the user's workspaces, for example after one was bought, restored or shared. */
export async function refetchTenants(session: AuthStore, ws: GatewayClient) {
  const { boundTenant } = session.getState()
  const { tenants } = await ws.call<{ tenants?: TenantSummary[] | null }>('tenants.mine')
  if (session.getState().boundTenant === boundTenant) session.getState().setTenants(tenants ?? [])
}

function listen(target: EventTarget, name: string, handler: (event: Event) => void): () => void {
  target.addEventListener(name, handler)
  return () => target.removeEventListener(name, handler)
}
