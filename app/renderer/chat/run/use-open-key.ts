import { type RefObject, useInsertionEffect, useRef } from 'react'

/** A ref to the key of the open conversation, for reading it after an await. Null once the screen is unmounted. */
export function useOpenKey(sessionKey: string): RefObject<string | null> {
  const openKey = useRef<string>(null)
  // An insertion effect, because it isn't cleaned up while a lost connection hides the screen.
  useInsertionEffect(() => {
    openKey.current = sessionKey
    return () => {
      openKey.current = null
    }
  }, [sessionKey])
  return openKey
}
