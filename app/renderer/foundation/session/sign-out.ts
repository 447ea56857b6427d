import { logout } from '@/foundation/connection/session-endpoints'
import { markUsed } from '@/foundation/connection/used-tokens'
import { type AuthStore, useAuthStore } from './auth-store'

/**
 * Ends the session in all tabs: credentials, connection and cached data go at once. The server is told too, but a
 * server out of reach keeps nobody signed in.
 */
export async function signOut(session: AuthStore = useAuthStore): Promise<void> {
  session.getState().readStored()
  const { refreshToken } = session.getState()
  session.getState().clear()
  if (!refreshToken) return
  // A refresh under way in another tab must not bring the session back.
  void markUsed(refreshToken)
  await logout(refreshToken).catch(() => {})
}
