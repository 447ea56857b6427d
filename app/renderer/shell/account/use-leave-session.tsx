import { heldBySession } from '@/foundation/leaving/holds'
import { LeaveQuestion } from '@/foundation/leaving/leave-question'
import { ROUTES } from '@/foundation/routes'
import { useDialog } from '@/foundation/ui/use-dialog'
import { useLeaveFor } from '../router-context'

interface Leaving {
  about: 'draft' | 'work'
  end: () => void
}

/**
 * For what ends the session or leads to another workspace: `leave(end)` calls `end` unless the person stays for what
 * would be lost. `question` must outlast the menu in which it was chosen.
 */
export function useLeaveSession() {
  const leaveFor = useLeaveFor()
  const asked = useDialog<Leaving>()

  // Where they were has no place in another workspace, nor for the next person to sign in here.
  const leavePage = async (end: () => void) => {
    if (await leaveFor(ROUTES.OVERVIEW)) end()
  }
  const leave = (end: () => void) => {
    const about = heldBySession()
    if (about) asked.open({ about, end })
    else void leavePage(end)
  }
  const question = asked.subject && (
    <LeaveQuestion
      about={asked.subject.about}
      isAsked={asked.isOpen}
      onStay={asked.close}
      onLeave={() => void leavePage((asked.subject as Leaving).end)}
    />
  )
  return { leave, question }
}
