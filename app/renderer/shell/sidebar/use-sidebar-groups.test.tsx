import { expect, test } from 'vitest'
import type { Role } from '@/foundation/session/auth-store'
import { rightsOf } from '@/foundation/session/use-rights'
import { SCREENS } from '../app-routes'
import { entryOf, groupsFor } from './use-sidebar-groups'

test.each([
  ['viewer', false, ['/knowledge', '/wallet'], ['/skills', '/channels', '/hooks', '/tts']],
  ['admin', false, ['/knowledge', '/skills', '/channels', '/hooks'], ['/tts', '/backup-restore']],
  ['owner', true, ['/skills', '/tts', '/backup-restore'], []],
] as [Role, boolean, string[], string[]][])(
  '%s: shows only the entries that the role may open',
  (role, isOwner, seen, hidden) => {
    const paths = groupsFor(rightsOf({ role, isOwner })).flatMap((group) => group.entries.map((entry) => entry.path))
    expect(paths).toEqual(expect.arrayContaining(seen))
    for (const path of hidden) expect(paths).not.toContain(path)
  },
)

test('every entry leads to a screen', () => {
  const screens = SCREENS.flatMap(({ path }) => path).map((path) => path.replace('/:sessionKey?', ''))
  const entries = groupsFor(rightsOf({ role: 'owner', isOwner: true })).flatMap((group) =>
    group.entries.map((entry) => entry.path),
  )
  expect(screens).toEqual(expect.arrayContaining(entries))
})

test.each([
  ['/customers/42', '/customers'],
  ['/customers/care-campaigns/7', '/customers/care-campaigns'],
  ['/customer-inbox/groups', '/customer-inbox/groups'],
  ['/customersandmore', undefined],
])('the active entry at %s is %s', (address, path) => {
  expect(entryOf(address)?.path).toBe(path)
})
