import { LeaveConfirmation } from '@/foundation/leaving/leave-confirmation'
import { sessionLeaveReason } from '@/foundation/leaving/leave-guards'
import { ROUTES } from '@/foundation/routes'
import { useDialog } from '@/foundation/ui/use-dialog'
import { useNavigateAndWait } from '../router-context'

interface Leaving {
  about: 'draft' | 'work'
  end: () => void
}

/**
 * For actions that end the session or switch the workspace. `leave(end)` calls `end`, but first asks the user if
 * something would be lost. Render `question` outside the menu that triggers it, because the menu unmounts when it
 * closes.
 */
export function useConfirmLeaveSession() {
  const leaveFor = useNavigateAndWait()
  const asked = useDialog<Leaving>()

  // Goes to the overview first: the open record doesn't exist in another workspace, and the next user to sign in
  // shouldn't land on it.
  const leavePage = async (end: () => void) => {
    if (await leaveFor(ROUTES.OVERVIEW)) end()
  }
  const leave = (end: () => void) => {
    const about = sessionLeaveReason()
    if (about) asked.open({ about, end })
    else void leavePage(end)
  }
  const question = asked.subject && (
    <LeaveConfirmation
      about={asked.subject.about}
      isAsked={asked.isOpen}
      onStay={asked.close}
      onLeave={() => void leavePage((asked.subject as Leaving).end)}
    />
  )
  return { leave, question }
}
