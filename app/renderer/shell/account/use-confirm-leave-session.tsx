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
 * something would be lost. Render `confirmation` outside the menu that triggers it, because the menu unmounts when it
 * closes.
 */
export function useConfirmLeaveSession() {
  const navigateAndWait = useNavigateAndWait()
  const dialog = useDialog<Leaving>()

  // Goes to the overview first: the open record doesn't exist in another workspace, and the next user to sign in
  // shouldn't land on it.
  const leavePage = async (end: () => void) => {
    if (await navigateAndWait(ROUTES.OVERVIEW)) end()
  }
  const leave = (end: () => void) => {
    const about = sessionLeaveReason()
    if (about) dialog.open({ about, end })
    else void leavePage(end)
  }
  const confirmation = dialog.subject && (
    <LeaveConfirmation
      about={dialog.subject.about}
      open={dialog.isOpen}
      onStay={dialog.close}
      onLeave={() => void leavePage((dialog.subject as Leaving).end)}
    />
  )
  return { leave, confirmation }
}
