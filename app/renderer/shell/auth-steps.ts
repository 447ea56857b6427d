import { type AuthState, type Credentials, isSignedIn } from '@/foundation/session/auth-store'

/**
 * The steps that a user has to complete before the dashboard appears. `connection` also covers everything that isn't
 * known yet.
 */
export type AuthStep = 'sign-in' | 'pairing' | 'workspace' | 'connection' | 'account'

export type Session = Pick<AuthState, keyof Credentials | 'pairing' | 'tenantSelected' | 'tenantsLoaded' | 'role'>

/** The next step to complete, or undefined. `accountComplete` is undefined until the backend has responded. */
export function nextAuthStep(session: Session, accountComplete: boolean | undefined): AuthStep | undefined {
  if (!isSignedIn(session)) return 'sign-in'
  if (session.pairing) return 'pairing'
  if (!session.tenantSelected) return session.tenantsLoaded ? 'workspace' : 'connection'
  // The role arrives with the first handshake and is kept during reconnects, so that the dashboard stays visible.
  if (!session.role) return 'connection'
  // Incomplete accounts are rare, so nobody has to wait for this response.
  return accountComplete === false ? 'account' : undefined
}
