import { type RefObject, useInsertionEffect, useRef } from 'react'

/** The conversation that is open when it is read, after whatever waiting; null once the screen is left. */
export function useOpenKey(sessionKey: string): RefObject<string | null> {
  const openKey = useRef<string>(null)
  // Not an effect that stops while a lost connection hides the screen.
  useInsertionEffect(() => {
    openKey.current = sessionKey
    return () => {
      openKey.current = null
    }
  }, [sessionKey])
  return openKey
}
