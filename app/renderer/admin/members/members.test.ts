import { expect, test } from 'vitest'
import { ApiError } from '@/foundation/connection/api-error'
import { accessByMember } from './agent-access'
import { getEmailError, getInviteError } from './invitation'

test.each([
  ['', 'emailRequired'],
  ['a@b.c', undefined],
  ['a@b', 'emailInvalid'],
  ['a@.c', 'emailInvalid'],
  ['a@b.', 'emailInvalid'],
  ['a b@c.d', 'emailInvalid'],
  ['a@b@c.d', 'emailInvalid'],
  [`${'a'.repeat(316)}@b.c`, undefined],
  [`${'a'.repeat(317)}@b.c`, 'emailInvalid'],
])('validates the email %j', (email, error) => {
  expect(getEmailError(email)).toBe(error)
})

test.each([
  [new ApiError('FORBIDDEN', 'Member LIMIT reached'), 'memberLimitReached'],
  [new ApiError('INVALID_REQUEST', 'No permission'), 'emailInvalid'],
  [new ApiError('INTERNAL', 'Invalid Email'), 'emailInvalid'],
  [new ApiError('INTERNAL', 'You lack the permission'), 'inviteForbidden'],
  [new ApiError('UNAUTHORIZED', ''), 'inviteForbidden'],
  [new ApiError('NETWORK_ERROR', 'Cannot connect'), 'inviteFailed'],
  [new TypeError('limit'), 'inviteFailed'],
])('explains a rejected invitation: %s', (failure, error) => {
  expect(getInviteError(failure)).toBe(error)
})

test('groups direct access and access through teams by member', () => {
  const access = accessByMember([
    { user_id: 'a', role: 'view', source: 'team', source_name: 'Sales' },
    { user_id: 'b', role: 'chat', source: 'direct' },
    { user_id: 'a', role: 'manage', source: 'team', source_name: '' },
    { user_id: 'b', role: 'view', source: 'team', source_name: 'Sales' },
  ])
  expect(access.get('a')).toEqual({ isDirect: false, teams: ['Sales', ''] })
  expect(access.get('b')).toEqual({ isDirect: true, teams: ['Sales'] })
  expect(access.get('c')).toBeUndefined()
})
