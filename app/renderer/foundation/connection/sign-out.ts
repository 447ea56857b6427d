import { type AuthStore, useAuthStore } from '@/foundation/session/auth-store'
import { logout } from './session-endpoints'
import { markTokenUsed } from './used-tokens'

/**
 * Signs the user out in all tabs. Credentials, connection and cached data are removed immediately, even if the server
 * can't be reached. With `isRevoked`, the sign-in form explains that the user has lost access to the workspace.
 */
export async function signOut(session: AuthStore = useAuthStore, { isRevoked = false } = {}): Promise<void> {
  session.getState().syncFromStorage()
  const { refreshToken } = session.getState()
  // Must come first: otherwise a token refresh that finishes in another tab at this moment would restore the session.
  if (refreshToken) await markTokenUsed(refreshToken)
  session.getState().clear()
  if (isRevoked) session.setState({ isRevoked })
  if (refreshToken) await logout(refreshToken).catch(() => {})
}
