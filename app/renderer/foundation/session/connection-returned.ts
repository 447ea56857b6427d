import { type AuthStore, hasLeft, useAuthStore } from './auth-store'

/** Settled once the connection stands, at once when it does; also when the user or the workspace is left meanwhile. */
export function connectionReturned(session: AuthStore = useAuthStore): Promise<void> {
  const start = session.getState()
  if (start.connected) return Promise.resolve()
  return new Promise((resolve) => {
    const stop = session.subscribe((now) => {
      if (!now.connected && !hasLeft(start, now)) return
      stop()
      resolve()
    })
  })
}
