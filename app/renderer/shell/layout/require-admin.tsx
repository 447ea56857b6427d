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
  const [isAllowed, setAllowed] = useState(isAdmin)
  const [isAsked, setAsked] = useState(false)
  const connected = useAuthStore((state) => state.connected)
  if (isAdmin && !isAllowed) setAllowed(true)

  function leave() {
    clearUnsaved()
    setAllowed(false)
  }
  const wasDemoted = isAllowed && !isAdmin
  // Asks again after each reconnect: the user may have copied the edits by then.
  useEffect(() => {
    if (!wasDemoted || !connected) return
    if (pageLeaveReason()) setAsked(true)
    else setAllowed(false)
  }, [wasDemoted, connected])

  if (!isAllowed) return <Navigate to={ROUTES.CHAT} replace />
  return (
    <>
      {children}
      <LeaveConfirmation about="role" open={isAsked && wasDemoted} onStay={() => setAsked(false)} onLeave={leave} />
    </>
  )
}
