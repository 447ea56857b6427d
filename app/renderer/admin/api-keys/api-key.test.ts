import { expect, test } from 'vitest'
import { type ApiKey, getApiKeyPrincipal, getApiKeyStatus } from './api-key'

const key: ApiKey = { id: 'k', name: 'Till', prefix: 'tk_1', scopes: [], revoked: false }
const now = Date.parse('2027-01-01T12:00:00Z')

test.each<[Partial<ApiKey>, string]>([
  [{}, 'active'],
  [{ expires_at: null }, 'active'],
  [{ expires_at: '0001-01-01T00:00:00Z' }, 'active'],
  [{ expires_at: '2027-01-01T12:00:01Z' }, 'active'],
  // One minute before `now`, in another time zone.
  [{ expires_at: '2027-01-01T18:59:00+07:00' }, 'expired'],
  [{ expires_at: '2026-01-01T00:00:00Z', revoked: true }, 'revoked'],
])('a key with %j is %s', (changes, status) => {
  expect(getApiKeyStatus({ ...key, ...changes }, now).status).toBe(status)
})

test.each<[Partial<ApiKey>, string]>([
  [{ principal_type: 'system', owner_id: 'u' }, 'system'],
  [{ owner_id: 'u', tenant_id: 't' }, 'user'],
  [{ principal_type: null, tenant_id: 't' }, 'tenant'],
  [{}, 'system'],
  [{ principal_type: 'robot' }, 'tenant'],
])('a key with %j acts for the %s', (changes, principal) => {
  expect(getApiKeyPrincipal({ ...key, ...changes })).toBe(principal)
})
