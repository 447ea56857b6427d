import { holdDuring } from '@/foundation/leaving/holds'
import { type AuthStore, hasLeft } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { ApiError, SessionLeft } from './api-error'
import { OUT_OF_REACH } from './http-answer'
import { serverTime } from './server-clock'

/** In milliseconds. By then people have gone on, and what was pressed would surprise them. */
const LONGEST_WAIT = 30_000

interface Waiting {
  changes: boolean
  /** When it was asked for; now, unless it had to wait for something else. */
  since?: number
}

/**
 * For what begins within a blink of the line: settled once it may be sent, and rejected when the line stays away, or when
 * the user or the workspace it was meant for was left.
 */
export async function blinkOver(session: AuthStore, { changes, since = serverTime() }: Waiting) {
  const sender = session.getState()
  const late = new Promise<true>((resolve) => setTimeout(resolve, since + LONGEST_WAIT - serverTime(), true))
  const returned = Promise.race([connectionReturned(session), late])
  // A restarted server may bring a new version, for which the page would be loaded anew at that moment.
  const isLate = await (changes ? holdDuring(returned) : returned)
  if (hasLeft(sender, session.getState())) throw new SessionLeft()
  // Timers stand still while a computer sleeps.
  if (isLate || serverTime() - since > LONGEST_WAIT) throw new ApiError('NETWORK_ERROR', OUT_OF_REACH)
}
