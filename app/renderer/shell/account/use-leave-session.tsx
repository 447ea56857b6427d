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
 * For actions that end the session or switch the workspace. `leave(end)` calls `end`, but first asks the user if
 * something would be lost. Render `question` outside the menu that triggers it, because the menu unmounts when it
 * closes.
 */
export function useLeaveSession() {
  const leaveFor = useLeaveFor()
  const asked = useDialog<Leaving>()

  // Goes to the overview first: the open record doesn't exist in another workspace, and the next user to sign in
  // shouldn't land on it.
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
