import { expect, test } from 'vitest'
import type { Role } from './auth-store'
import { type Rights, rightsOf } from './use-rights'

test.each([
  ['viewer', false, []],
  ['operator', false, ['canWrite']],
  ['admin', false, ['canManage', 'canSpend', 'canWrite']],
  ['owner', true, ['isOwner', 'canManage', 'canSpend', 'canWrite']],
  ['operator', true, ['isOwner', 'canSpend', 'canWrite']],
  ['', false, []],
] as [Role | '', boolean, (keyof Rights)[]][])('role "%s", owner of the workspace: %s', (role, isOwner, held) => {
  const rights = Object.entries(rightsOf({ role, isOwner }))
  expect(rights.filter(([, isHeld]) => isHeld).map(([name]) => name)).toEqual(held)
})
