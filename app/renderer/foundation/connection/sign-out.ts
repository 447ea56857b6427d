import { type AuthStore, useAuthStore } from '@/foundation/session/auth-store'
import { logout } from './session-endpoints'
import { markUsed } from './used-tokens'

/**
 * Ends the session in all tabs: credentials, connection and cached data go at once. The server is told too, but a
 * server out of reach keeps nobody signed in. Whoever was shut out of the workspace (`isRevoked`) is told by the sign-in
 * form.
 */
export async function signOut(session: AuthStore = useAuthStore, { isRevoked = false } = {}): Promise<void> {
  session.getState().readStored()
  const { refreshToken } = session.getState()
  // Told first: a refresh that ends in another tab at this moment would bring the session back.
  if (refreshToken) await markUsed(refreshToken)
  session.getState().clear()
  if (isRevoked) session.setState({ isRevoked })
  if (refreshToken) await logout(refreshToken).catch(() => {})
}
