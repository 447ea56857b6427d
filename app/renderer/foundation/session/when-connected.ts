import { type AuthStore, hasSessionChanged, useAuthStore } from './auth-store'

/** Resolves as soon as the gateway is connected, or when the user or the workspace has changed. */
export function whenConnected(session: AuthStore = useAuthStore): Promise<void> {
  const start = session.getState()
  if (start.connected) return Promise.resolve()
  return new Promise((resolve) => {
    const stop = session.subscribe((now) => {
      if (!now.connected && !hasSessionChanged(start, now)) return
      stop()
      resolve()
    })
  })
}
