import { serverTime } from '@/foundation/connection/server-clock'
import { toTimestamp } from '@/foundation/format/dates'

/** A key that lets another program use the platform's REST API. */
export interface ApiKey {
  id: string
  name: string
  /** The first characters; the whole key is shown only once. */
  prefix: string
  scopes?: string[] | null
  principal_type?: string | null
  /** The owner of a personal key. */
  owner_id?: string
  /** Undefined for a key of the whole system. */
  tenant_id?: string
  revoked: boolean
  expires_at?: string | null
  last_used_at?: string | null
}

export interface ApiKeyCreateRequest {
  name: string
  scopes: string[]
  /** In seconds. Without it the key never expires. */
  expires_in?: number
  key_type?: ApiKeyType
  owner_id?: string
  tenant_id?: string
}

export type ApiKeyType = 'tenant' | 'user'

export const API_KEY_SCOPES = ['admin', 'read', 'write', 'approvals', 'pairing', 'provision'] as const

export const shortScope = (scope: string) => scope.replace('operator.', '')

const DAY = 86_400
export const API_KEY_EXPIRIES = { never: 0, '7d': 7 * DAY, '30d': 30 * DAY, '90d': 90 * DAY }
export type ApiKeyExpiry = keyof typeof API_KEY_EXPIRIES

export function getApiKeyStatus({ revoked, expires_at }: ApiKey, now = serverTime()) {
  if (revoked) return { status: 'revoked', variant: 'destructive' } as const
  if ((toTimestamp(expires_at) ?? now) < now) return { status: 'expired', variant: 'secondary' } as const
  return { status: 'active', variant: 'default' } as const
}

/** Whether the key acts for a user, the whole system or a workspace. */
export function getApiKeyPrincipal({ principal_type, owner_id, tenant_id }: ApiKey): 'user' | 'system' | 'tenant' {
  const type = principal_type ?? (owner_id ? 'user' : tenant_id ? 'tenant' : 'system')
  return type === 'user' || type === 'system' ? type : 'tenant'
}
