import { ApiError } from '@/foundation/connection/api-error'

const LONGEST_ADDRESS = 320

/** What keeps an address, trimmed and in small letters, from being invited. */
export function addressProblemOf(email: string): 'emailRequired' | 'emailInvalid' | undefined {
  if (!email) return 'emailRequired'
  // A dot within what follows the "@", neither first nor last.
  const isAddress = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) && email.length <= LONGEST_ADDRESS
  return isAddress ? undefined : 'emailInvalid'
}

/** Why the server sent no invitation, as far as a person can do something about it. */
export function inviteProblemOf(failure: unknown) {
  if (!(failure instanceof ApiError)) return 'inviteFailed'
  const message = failure.message.toLowerCase()
  if (message.includes('limit')) return 'memberLimitReached'
  if (failure.code === 'INVALID_REQUEST' || message === 'invalid email') return 'emailInvalid'
  if (message.includes('permission') || failure.code === 'UNAUTHORIZED' || failure.code === 'FORBIDDEN')
    return 'inviteForbidden'
  return 'inviteFailed'
}
