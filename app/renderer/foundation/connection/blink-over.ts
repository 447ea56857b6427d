import { holdDuring } from '@/foundation/leaving/holds'
import { type AuthStore, hasLeft } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { SessionLeft } from './api-error'

/**
 * For what begins within a blink of the line: settled once it may be sent, and rejected when the user or the workspace it
 * was meant for was left.
 */
export async function blinkOver(session: AuthStore, { changes }: { changes: boolean }) {
  const sender = session.getState()
  const returned = connectionReturned(session)
  // A restarted server may bring a new version, for which the page would be loaded anew at that moment.
  await (changes ? holdDuring(returned) : returned)
  if (hasLeft(sender, session.getState())) throw new SessionLeft()
}
