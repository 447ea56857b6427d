import type { AuthState, Membership } from '@/foundation/session/auth-store'
import { safeLocalStorage } from '@/foundation/session/safe-storage'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { type ConnectParams, type ConnectResult, PROTOCOL_VERSION } from './gateway-protocol'

export function connectParams(
  { token, userId, senderID, pairing, tenantSlug }: AuthState,
  locale: string,
): ConnectParams {
  return {
    token,
    user_id: userId,
    sender_id: senderID || (pairing?.senderId ?? ''),
    locale,
    tenant_hint: safeLocalStorage.getItem(STORAGE_KEYS.TENANT_HINT) ?? '',
    tenant_id: tenantSlug,
    protocolVersion: PROTOCOL_VERSION,
  }
}

export function membershipOf(result: ConnectResult): Membership {
  return {
    role: result.role,
    tenant: { id: result.tenant_id, name: result.tenant_name ?? '', slug: result.tenant_slug },
    isOwner: result.is_owner,
    isPlatformAdmin: result.is_platform_admin,
    edition: result.edition || 'standard',
    serverInfo: result.server ?? null,
  }
}

/** Whether the credentials that were sent in a handshake are still the current ones. */
export function isSameLogin(before: AuthState, now: AuthState): boolean {
  return (
    before.token === now.token &&
    before.refreshToken === now.refreshToken &&
    before.userId === now.userId &&
    before.authGeneration === now.authGeneration
  )
}
