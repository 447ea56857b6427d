import { expect, test } from 'vitest'
import { firstBarrier, type Session } from './admission'

const ready: Session = {
  userId: 'user-1',
  token: 'token',
  refreshToken: 'refresh',
  isPlatformAdmin: false,
  senderID: '',
  pairing: null,
  tenantSelected: true,
  tenantsLoaded: true,
  role: 'viewer',
}
const pairing = { code: 'A1B2', senderId: 'device-1' }

test.each([
  ['nobody', { ...ready, userId: '', token: '' }, undefined, 'sign-in'],
  ['a user without any proof', { ...ready, token: '' }, true, 'sign-in'],
  ['a paired device needs no token', { ...ready, token: '', senderID: 'device-1' }, true, undefined],
  ['a device nobody has approved', { ...ready, pairing, tenantSelected: false, role: '' }, undefined, 'pairing'],
  ['workspaces still unknown', { ...ready, tenantSelected: false, tenantsLoaded: false }, undefined, 'connection'],
  ['no workspace chosen', { ...ready, tenantSelected: false }, undefined, 'workspace'],
  ['no handshake yet', { ...ready, role: '' }, true, 'connection'],
  ['account not asked yet', ready, undefined, undefined],
  ['account with gaps', ready, false, 'account'],
  ['everything open', ready, true, undefined],
] as [string, Session, boolean | undefined, string | undefined][])('%s', (_case, session, complete, barrier) => {
  expect(firstBarrier(session, complete)).toBe(barrier)
})
