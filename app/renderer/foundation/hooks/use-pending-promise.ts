import { useState } from 'react'

/**
 * Tracks the promise that an event handler returned: after `waitFor(onClick())`, `isWaiting` is true until it settles.
 */
export function usePendingPromise() {
  const [pending, setPending] = useState<Promise<unknown>>()
  return {
    isWaiting: pending !== undefined,
    waitFor(result: unknown) {
      if (!(result instanceof Promise)) return
      setPending(result)
      void result.finally(() => setPending((current) => (current === result ? undefined : current)))
    },
  }
}
