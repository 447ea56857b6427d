import { expect, test } from 'vitest'
import { type ApiKeyFormValues, apiKeyFormSchema, toCreateRequest } from './api-key-form'

const form: ApiKeyFormValues = {
  name: ' Till ',
  scopes: ['operator.read'],
  expiry: 'never',
  tenantValue: 'lotus',
  keyType: 'tenant',
  ownerId: 'me',
}
const owner = { allowAdminKeys: true, isOwner: true }

test.each<[string, Partial<ApiKeyFormValues>, typeof owner, object]>([
  ['a workspace key', {}, owner, { scopes: ['operator.read'], key_type: 'tenant', tenant_id: 'lotus' }],
  ['a system key', { tenantValue: '' }, owner, { scopes: ['operator.read'], key_type: 'tenant' }],
  [
    'a key for another user that expires',
    { keyType: 'user', ownerId: ' mai ', expiry: '30d' },
    { allowAdminKeys: true, isOwner: false },
    { scopes: ['operator.write'], key_type: 'user', owner_id: 'mai', expires_in: 2_592_000 },
  ],
  [
    'the user’s own key',
    { keyType: 'user' },
    { allowAdminKeys: false, isOwner: false },
    { scopes: ['operator.write'] },
  ],
])('builds the request for %s', (_name, changes, rights, request) => {
  expect(toCreateRequest({ ...form, ...changes }, rights)).toEqual({ name: 'Till', ...request })
})

test.each<[Partial<ApiKeyFormValues>, string]>([
  [{ name: '' }, 'name'],
  [{ name: 'x'.repeat(101) }, 'name'],
  [{ scopes: [] }, 'scopes'],
  [{ keyType: 'user', ownerId: ' ' }, 'ownerId'],
])('rejects %j', (changes, field) => {
  expect(apiKeyFormSchema.safeParse({ ...form, ...changes }).error?.issues.map(({ path }) => path[0])).toEqual([field])
})
