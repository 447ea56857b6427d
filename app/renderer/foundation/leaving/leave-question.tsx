import { useState } from 'react'
import { lazyPart } from '@/foundation/screens/lazy-part'
import type { LeaveDialogProps } from './leave-dialog'

const load = () => import('./leave-dialog')
const LeaveDialog = lazyPart(load, 'LeaveDialog')

/** In time: when the question is due, the connection may be gone. */
export function loadLeaveQuestion() {
  load().catch(() => {})
}

/** Asks before something goes, or goes on unseen. */
export function LeaveQuestion(props: LeaveDialogProps) {
  const { isAsked } = props
  // Kept after the first question, so that it can also fade away.
  const [wasAsked, setWasAsked] = useState(false)
  if (isAsked && !wasAsked) setWasAsked(true)
  return wasAsked && <LeaveDialog {...props} />
}
