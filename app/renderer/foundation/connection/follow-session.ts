import { type AuthState, type AuthStore, isStorable } from '@/foundation/session/auth-store'
import { signOut } from '@/foundation/session/sign-out'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import type { GatewayClient } from './gateway-client'
import { GATEWAY_METHODS } from './gateway-methods'
import { reloadForNewVersion } from './reload-for-new-version'

/**
 * Keeps the connection where the session is: it connects while somebody is signed in, anew for another user or
 * workspace, and at once when network, computer or tab come back. Returns a function that ends it.
 */
export function followSession(session: AuthStore, ws: GatewayClient): () => void {
  const follow = (now: AuthState, before: AuthState) => {
    if (!isStorable(now)) return isStorable(before) && ws.disconnect()
    if (!isStorable(before) || now.userId !== before.userId || isBoundElsewhere(now, before)) ws.connect()
    else if (now.connected && !before.connected) void welcome()
  }
  const welcome = async () => {
    reloadForNewVersion(session.getState().serverInfo?.version)
    const { userId } = session.getState()
    const { tenants } = await ws.call<{ tenants?: AuthState['availableTenants'] }>(GATEWAY_METHODS.TENANTS_MINE)
    if (session.getState().userId === userId) session.getState().setTenants(tenants ?? [])
  }

  const endings = [
    session.subscribe(follow),
    ws.on('tenant.access.revoked', () => void signOut(session)),
    listen(window, 'online', () => ws.wake()),
    listen(window, 'storage', ({ key }) => {
      if (key === null || key === STORAGE_KEYS.AUTH) session.getState().readStored()
    }),
    listen(document, 'visibilitychange', () => {
      if (document.hidden) return
      session.getState().readStored()
      ws.wake()
    }),
    () => ws.disconnect(),
  ]
  if (isStorable(session.getState())) ws.connect()
  return () => {
    for (const end of endings) end()
  }
}

function isBoundElsewhere(now: AuthState, before: AuthState): boolean {
  return now.tenantSlug !== before.tenantSlug && now.boundTenant?.slug !== now.tenantSlug
}

function listen<Name extends keyof WindowEventMap & string>(
  target: Window | Document,
  name: Name | 'visibilitychange',
  handler: (event: WindowEventMap[Name]) => void,
) {
  target.addEventListener(name, handler as EventListener)
  return () => target.removeEventListener(name, handler as EventListener)
}
