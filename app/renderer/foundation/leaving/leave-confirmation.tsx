import { useState } from 'react'
import { lazyComponent } from '@/foundation/screens/lazy-component'
import type { LeaveDialogProps } from './leave-dialog'

const load = () => import('./leave-dialog')
const LeaveDialog = lazyComponent(load, 'LeaveDialog')

/** Loads the code of the dialog early, because the connection may be lost when the dialog is needed. */
export function preloadLeaveDialog() {
  load().catch(() => {})
}

/** Asks the user to confirm an action that would lose something unsaved or leave a running job. */
export function LeaveConfirmation(props: LeaveDialogProps) {
  const { open } = props
  // The dialog stays mounted after its first use, so that its closing animation is shown.
  const [wasOpened, setWasOpened] = useState(false)
  if (open && !wasOpened) setWasOpened(true)
  return wasOpened && <LeaveDialog {...props} />
}
