import { hasLeft, useAuthStore } from './auth-store'

const resets = new Set<() => void>()

/**
 * Registers a store with server data to be emptied when the user or the workspace changes, so that nobody sees
 * what was loaded for somebody else. Returns a function that takes it back.
 */
export function onSessionChange(reset: () => void): () => void {
  resets.add(reset)
  return () => resets.delete(reset)
}

useAuthStore.subscribe((now, before) => {
  if (hasLeft(before, now)) for (const reset of resets) reset()
})
