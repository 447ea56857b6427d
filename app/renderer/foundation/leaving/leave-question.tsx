import { useState } from 'react'
import { lazyPart } from '@/foundation/screens/lazy-part'
import type { LeaveDialogProps } from './leave-dialog'

const load = () => import('./leave-dialog')
const LeaveDialog = lazyPart(load, 'LeaveDialog')

/** Loads the code of the dialog early, because the connection may be lost when the dialog is needed. */
export function loadLeaveQuestion() {
  load().catch(() => {})
}

/** Asks the user to confirm an action that would lose something unsaved or leave a running job. */
export function LeaveQuestion(props: LeaveDialogProps) {
  const { isAsked } = props
  // The dialog stays mounted after its first use, so that its closing animation is shown.
  const [wasAsked, setWasAsked] = useState(false)
  if (isAsked && !wasAsked) setWasAsked(true)
  return wasAsked && <LeaveDialog {...props} />
}
