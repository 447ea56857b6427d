import { guardUntilSettled } from '@/foundation/leaving/leave-guards'
import { type AuthStore, hasSessionChanged } from '@/foundation/session/auth-store'
import { whenConnected } from '@/foundation/session/when-connected'
import { ApiError, SessionChangedError } from './api-error'
import { UNREACHABLE_MESSAGE } from './http-response'
import { serverTime } from './server-clock'

/** In milliseconds. Later, users no longer expect the effect of a click. */
const MAX_WAIT = 30_000

interface WaitOptions {
  isMutation: boolean
  /** When the user made the request, if it had to wait for something else first. Default: now. */
  since?: number
}

/**
 * Delays a request that was made during a short disconnection until the connection is back. Rejects after 30 s, or if
 * the user or the workspace changes.
 */
export async function waitForReconnect(session: AuthStore, { isMutation, since = serverTime() }: WaitOptions) {
  const sender = session.getState()
  const late = new Promise<true>((resolve) => setTimeout(resolve, since + MAX_WAIT - serverTime(), true))
  const returned = Promise.race([whenConnected(session), late])
  // If a restarted server has a new version, the page reloads after the reconnect. A waiting mutation must prevent that.
  const isLate = await (isMutation ? guardUntilSettled(returned) : returned)
  if (hasSessionChanged(sender, session.getState())) throw new SessionChangedError()
  // Timers don't run while the computer sleeps.
  if (isLate || serverTime() - since > MAX_WAIT) throw new ApiError('NETWORK_ERROR', UNREACHABLE_MESSAGE)
}
