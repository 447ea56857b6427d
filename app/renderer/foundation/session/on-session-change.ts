import { hasSessionChanged, useAuthStore } from './auth-store'

const resets = new Set<() => void>()

/**
 * Calls `reset` when the user or the workspace changes. Every store with data from the server needs it, so that nobody
 * sees the data of another user. Returns a function that unsubscribes.
 */
export function onSessionChange(reset: () => void): () => void {
  resets.add(reset)
  return () => resets.delete(reset)
}

useAuthStore.subscribe((now, before) => {
  if (hasSessionChanged(before, now)) for (const reset of resets) reset()
})
