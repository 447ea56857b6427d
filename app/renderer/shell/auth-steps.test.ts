import { expect, test } from 'vitest'
import { nextAuthStep, type Session } from './auth-steps'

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
  ['asks signed-out users to sign in', { ...ready, userId: '', token: '' }, undefined, 'sign-in'],
  ['asks users without a token to sign in', { ...ready, token: '' }, true, 'sign-in'],
  ['accepts a paired device without a token', { ...ready, token: '', senderID: 'device-1' }, true, undefined],
  [
    'shows the pairing code until the device is approved',
    { ...ready, pairing, tenantSelected: false, role: '' },
    undefined,
    'pairing',
  ],
  [
    'waits for the list of workspaces',
    { ...ready, tenantSelected: false, tenantsLoaded: false },
    undefined,
    'connection',
  ],
  ['asks for a workspace when none is chosen', { ...ready, tenantSelected: false }, undefined, 'workspace'],
  ['waits for the first handshake', { ...ready, role: '' }, true, 'connection'],
  ["doesn't wait for the account status", ready, undefined, undefined],
  ['asks for the missing details of an account', ready, false, 'account'],
  ['shows the dashboard when nothing is missing', ready, true, undefined],
] as [string, Session, boolean | undefined, string | undefined][])('%s', (_case, session, complete, barrier) => {
  expect(nextAuthStep(session, complete)).toBe(barrier)
})
