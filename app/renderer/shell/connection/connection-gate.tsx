import { Activity, type ReactNode, useEffect, useRef, useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { Connecting } from './connecting'

/**
 * Shows the screen while the connection stands, and through a blink of the line. Without it the screen is hidden, not
 * removed: its effects stop and start again afterwards, and what was typed stays, in open dialogs too.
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

/** Hiding takes the focus from a field; the person typing gets it back with the screen. */
function useFocusKept() {
  const focused = useRef<Element | null>(null)
  useEffect(
    () =>
      useAuthStore.subscribe((now, before) => {
        if (!before.isAway && now.isAway) focused.current = document.activeElement
        if (!before.isAway || now.isAway) return
        const element = focused.current
        focused.current = null
        // Later than a dialog that comes back and takes the focus for its first field.
        setTimeout(() => {
          if (element instanceof HTMLElement && element.isConnected) element.focus({ preventScroll: true })
        }, 100)
      }),
    [],
  )
}
