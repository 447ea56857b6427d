import { type ReactNode, useEffect, useState } from 'react'
import { Navigate } from 'react-router'
import { forgetUnsaved, heldByPage } from '@/foundation/leaving/holds'
import { LeaveQuestion } from '@/foundation/leaving/leave-question'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'

/**
 * Leads everybody but admins and owners to the chat. Whose role is lowered while they write may first copy what they
 * typed.
 */
export function RequireAdmin({ children }: { children: ReactNode }) {
  const { canManage: isAdmin } = useRights()
  const [isLetIn, setLetIn] = useState(isAdmin)
  const [isAsked, setAsked] = useState(false)
  const connected = useAuthStore((state) => state.connected)
  if (isAdmin && !isLetIn) setLetIn(true)

  function leave() {
    forgetUnsaved()
    setLetIn(false)
  }
  const isLowered = isLetIn && !isAdmin
  // Anew with each connection: by then they may have copied it.
  useEffect(() => {
    if (!isLowered || !connected) return
    if (heldByPage()) setAsked(true)
    else setLetIn(false)
  }, [isLowered, connected])

  if (!isLetIn) return <Navigate to={ROUTES.CHAT} replace />
  return (
    <>
      {children}
      <LeaveQuestion about="role" isAsked={isAsked && isLowered} onStay={() => setAsked(false)} onLeave={leave} />
    </>
  )
}
