import { type AuthState, type Credentials, isStorable } from '@/foundation/session/auth-store'

/** What can stand between a person and the screens. `connection` also covers every "not known yet". */
export type Barrier = 'sign-in' | 'pairing' | 'workspace' | 'connection' | 'account'

export type Session = Pick<AuthState, keyof Credentials | 'pairing' | 'tenantSelected' | 'tenantsLoaded' | 'role'>

/** The first barrier still closed, or nothing. `accountComplete` is undefined until the backend has told. */
export function firstBarrier(session: Session, accountComplete: boolean | undefined): Barrier | undefined {
  if (!isStorable(session)) return 'sign-in'
  if (session.pairing) return 'pairing'
  if (!session.tenantSelected) return session.tenantsLoaded ? 'workspace' : 'connection'
  // The role comes with the first handshake and stays while a lost connection returns: the frame needn't go then.
  if (!session.role) return 'connection'
  // Hardly anybody's account lacks something, so nobody waits for the answer.
  return accountComplete === false ? 'account' : undefined
}
