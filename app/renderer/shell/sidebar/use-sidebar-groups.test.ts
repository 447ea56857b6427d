import { expect, test } from 'vitest'
import type { Role } from '@/foundation/session/auth-store'
import { entryOf, groupsFor } from './use-sidebar-groups'

test.each([
  ['viewer', false, ['/knowledge', '/wallet'], ['/skills', '/channels', '/hooks', '/tts']],
  ['admin', false, ['/knowledge', '/skills', '/channels', '/hooks'], ['/tts', '/backup-restore']],
  ['owner', true, ['/skills', '/tts', '/backup-restore'], []],
] as [Role, boolean, string[], string[]][])('%s', (role, isOwner, seen, hidden) => {
  const paths = groupsFor(role, isOwner, () => true).flatMap((group) => group.entries.map((entry) => entry.path))
  expect(paths).toEqual(expect.arrayContaining(seen))
  for (const path of hidden) expect(paths).not.toContain(path)
})

test('shows only what exists, without empty groups', () => {
  const groups = groupsFor('owner', true, (path) => path === '/orders')
  expect(groups.map((group) => group.entries.map((entry) => entry.path))).toEqual([['/orders']])
})

test.each([
  ['/customers/42', '/customers'],
  ['/customers/care-campaigns/7', '/customers/care-campaigns'],
  ['/customer-inbox/groups', '/customer-inbox/groups'],
  ['/customersandmore', undefined],
])('%s belongs to %s', (address, path) => {
  expect(entryOf(address)?.path).toBe(path)
})
