import { randomBytes, randomUUID } from 'node:crypto'
import type { ApiKey } from '@/admin/api-keys/api-key'
import { allow, byId, defineArea, RequestError, type Workspace } from '../area'

interface ApiKeysState {
  /** Newest first. Only the beginning of each key is stored. */
  keys: ApiKey[]
}

/** The API keys of the workspace, and the personal keys of its members. */
export const apiKeys = defineArea<ApiKeysState>({
  name: 'api-keys',
  seed: (workspace) => ({ keys: workspace.slug === 'lotus-coffee' ? sampleKeys(workspace) : [] }),
  routes: {
    'GET /v1/api-keys': allow('admin', ({ state }) => state.keys),
    'POST /v1/api-keys': allow('admin', ({ state, params, workspace }) => {
      const { name, scopes, key_type, owner_id, expires_in, tenant_id } = params
      if (!name || !scopes?.length) throw new RequestError('INVALID_REQUEST', 'A key needs a name and a scope')
      return add(state, {
        name,
        scopes,
        principal_type: key_type,
        owner_id,
        tenant_id: key_type === 'user' ? workspace.id : tenant_id,
        expires_at: timeIn(expires_in),
      })
    }),
    'POST /v1/api-keys/:id/revoke': allow('admin', ({ state, path }) => revoke(state.keys, path.id)),
    'GET /v1/me/api-keys': ({ state, user }) => state.keys.filter(({ owner_id }) => owner_id === user.id),
    'POST /v1/me/api-keys': allow('viewer', ({ state, params, user, workspace }) => {
      const { name, purpose, expires_in, ...others } = params
      if (!name || purpose !== 'extension_sync' || Object.keys(others).length > 0)
        throw new RequestError('INVALID_REQUEST', 'A personal key takes a name and a lifetime only')
      return add(state, {
        name,
        scopes: ['operator.write'],
        principal_type: 'user',
        owner_id: user.id,
        tenant_id: workspace.id,
        expires_at: timeIn(expires_in),
      })
    }),
    'POST /v1/me/api-keys/:id/revoke': allow('viewer', ({ state, path, user }) =>
      revoke(
        state.keys.filter(({ owner_id }) => owner_id === user.id),
        path.id,
      ),
    ),
  },
})

function add(state: ApiKeysState, key: Omit<ApiKey, 'id' | 'prefix' | 'revoked'>): { key: string } {
  const text = `tvm_${randomBytes(24).toString('base64url')}`
  state.keys.unshift({ ...key, id: randomUUID(), prefix: text.slice(0, 10), revoked: false })
  return { key: text }
}

function revoke(keys: ApiKey[], id: string | undefined) {
  const key = byId(keys, id, 'API key')
  key.revoked = true
}

function timeIn(seconds: number | undefined): string | null {
  return seconds ? new Date(Date.now() + seconds * 1000).toISOString() : null
}

const DAY = 86_400

function sampleKeys({ id }: Workspace): ApiKey[] {
  const ago = (days: number) => timeIn(-days * DAY)
  const key = (name: string, scopes: string[], more: Partial<ApiKey>): ApiKey => ({
    id: `key-${name.toLowerCase().replaceAll(' ', '-')}`,
    name,
    prefix: `tvm_${name.slice(0, 2)}9x`,
    scopes: scopes.map((scope) => `operator.${scope}`),
    revoked: false,
    tenant_id: id,
    last_used_at: ago(0.1),
    ...more,
  })
  return [
    key('Till system', ['read', 'write'], { expires_at: timeIn(60 * DAY) }),
    key('Reports', ['read'], { last_used_at: ago(12) }),
    key('Summer campaign', ['read', 'write'], { expires_at: ago(90), last_used_at: ago(95) }),
    key('Old website', ['admin'], { revoked: true, last_used_at: ago(200) }),
    key('Monitoring', ['read'], { tenant_id: '', principal_type: 'system' }),
    key('Branch office', ['read'], { tenant_id: 'b1f7c6d0-0000-4000-8000-000000000000', last_used_at: null }),
    key('My browser', ['write'], { principal_type: 'user', owner_id: 'user-operator' }),
  ]
}
