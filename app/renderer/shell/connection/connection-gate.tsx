import { Activity, type ReactNode, useEffect, useRef, useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { Connecting } from './connecting'

/**
 * Replaces the screen by a notice while offline. The screen is hidden, not unmounted: its effects stop and restart, but
 * everything that was typed stays, also in open dialogs. Short disconnections don't hide it.
 */
export function ConnectionGate({ children }: { children: ReactNode }) {
  const isOffline = useAuthStore((state) => state.isOffline)
  const [wasConnected, setWasConnected] = useState(!isOffline)
  if (!isOffline && !wasConnected) setWasConnected(true)
  useRestoreFocusAfterReconnect()

  return (
    <>
      {wasConnected && <Activity mode={isOffline ? 'hidden' : 'visible'}>{children}</Activity>}
      {isOffline && <Connecting again={wasConnected} className="h-full" />}
    </>
  )
}

/** Hiding a screen removes the focus from its fields. This hook restores it after the reconnect. */
function useRestoreFocusAfterReconnect() {
  const focused = useRef<Element | null>(null)
  useEffect(
    () =>
      useAuthStore.subscribe((now, before) => {
        if (!before.isOffline && now.isOffline) focused.current = document.activeElement
        if (!before.isOffline || now.isOffline) return
        const element = focused.current
        focused.current = null
        // Waits for open dialogs, which focus their first field when they reappear.
        setTimeout(() => {
          if (element instanceof HTMLElement && element.isConnected) element.focus({ preventScroll: true })
        }, 100)
      }),
    [],
  )
}
