import { holdDuring } from '@/foundation/leaving/holds'
import { type AuthStore, hasLeft } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { ApiError, SessionLeft } from './api-error'
import { OUT_OF_REACH } from './http-answer'
import { serverTime } from './server-clock'

/** In milliseconds. Later, users no longer expect the effect of a click. */
const MAX_WAIT = 30_000

interface Waiting {
  changes: boolean
  /** When the user made the request, if it had to wait for something else first. Default: now. */
  since?: number
}

/**
 * Delays a request that was made during a short disconnection until the connection is back. Rejects after 30 s, or if
 * the user or the workspace changes.
 */
export async function blinkOver(session: AuthStore, { changes, since = serverTime() }: Waiting) {
  const sender = session.getState()
  const late = new Promise<true>((resolve) => setTimeout(resolve, since + MAX_WAIT - serverTime(), true))
  const returned = Promise.race([connectionReturned(session), late])
  // If a restarted server has a new version, the page reloads after the reconnect. A waiting change must prevent that.
  const isLate = await (changes ? holdDuring(returned) : returned)
  if (hasLeft(sender, session.getState())) throw new SessionLeft()
  // Timers don't run while the computer sleeps.
  if (isLate || serverTime() - since > MAX_WAIT) throw new ApiError('NETWORK_ERROR', OUT_OF_REACH)
}
