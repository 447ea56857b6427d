import { Activity, type ReactNode, useEffect, useRef, useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { Connecting } from './connecting'

/**
 * Replaces the screen by a notice while offline. The screen is hidden, not unmounted: its effects stop and restart, but
 * everything that was typed stays, also in open dialogs. Short disconnections don't hide it.
 */
export function ConnectionGate({ children }: { children: ReactNode }) {
  const isAway = useAuthStore((state) => state.isAway)
  const [wasConnected, setWasConnected] = useState(!isAway)
  if (!isAway && !wasConnected) setWasConnected(true)
  useFocusKept()

  return (
    <>
      {wasConnected && <Activity mode={isAway ? 'hidden' : 'visible'}>{children}</Activity>}
      {isAway && <Connecting again={wasConnected} className="h-full" />}
    </>
  )
}

/** Hiding a screen removes the focus from its fields. This hook restores it after the reconnect. */
function useFocusKept() {
  const focused = useRef<Element | null>(null)
  useEffect(
    () =>
      useAuthStore.subscribe((now, before) => {
        if (!before.isAway && now.isAway) focused.current = document.activeElement
        if (!before.isAway || now.isAway) return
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
