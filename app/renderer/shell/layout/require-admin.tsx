import { type ReactNode, useEffect, useState } from 'react'
import { Navigate } from 'react-router'
import { LeaveConfirmation } from '@/foundation/leaving/leave-confirmation'
import { clearUnsaved, pageLeaveReason } from '@/foundation/leaving/leave-guards'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'

/**
 * Redirects everyone but admins and owners to the chat. If a user's role is lowered while the screen has unsaved edits,
 * a dialog asks first, so that the user can copy them.
 */
export function RequireAdmin({ children }: { children: ReactNode }) {
  const { canManage: isAdmin } = useRights()
  const [isLetIn, setLetIn] = useState(isAdmin)
  const [isAsked, setAsked] = useState(false)
  const connected = useAuthStore((state) => state.connected)
  if (isAdmin && !isLetIn) setLetIn(true)

  function leave() {
    clearUnsaved()
    setLetIn(false)
  }
  const isLowered = isLetIn && !isAdmin
  // Asks again after each reconnect: the user may have copied the edits by then.
  useEffect(() => {
    if (!isLowered || !connected) return
    if (pageLeaveReason()) setAsked(true)
    else setLetIn(false)
  }, [isLowered, connected])

  if (!isLetIn) return <Navigate to={ROUTES.CHAT} replace />
  return (
    <>
      {children}
      <LeaveConfirmation about="role" isAsked={isAsked && isLowered} onStay={() => setAsked(false)} onLeave={leave} />
    </>
  )
}
