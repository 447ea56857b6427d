import { useState } from 'react'

/** Whether what a control's handler last returned is a promise that isn't settled yet. */
export function useWaiting() {
  const [awaited, setAwaited] = useState<Promise<unknown>>()
  return {
    isWaiting: awaited !== undefined,
    waitFor(result: unknown) {
      if (!(result instanceof Promise)) return
      setAwaited(result)
      void result.finally(() => setAwaited((current) => (current === result ? undefined : current)))
    },
  }
}
