import { ApiError } from '@/foundation/connection/api-error'

const MAX_EMAIL_LENGTH = 320

/**
 * The text key of the error for an email address that can't be invited. The address has to be trimmed and in lower
 * case.
 */
export function getEmailError(email: string): 'emailRequired' | 'emailInvalid' | undefined {
  if (!email) return 'emailRequired'
  // The domain needs a dot that is neither its first nor its last character.
  const isEmail = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email) && email.length <= MAX_EMAIL_LENGTH
  return isEmail ? undefined : 'emailInvalid'
}

/** The text key of the error for a failed invitation. Errors that the user can't resolve share `inviteFailed`. */
export function getInviteError(failure: unknown) {
  if (!(failure instanceof ApiError)) return 'inviteFailed'
  const message = failure.message.toLowerCase()
  if (message.includes('limit')) return 'memberLimitReached'
  if (failure.code === 'INVALID_REQUEST' || message === 'invalid email') return 'emailInvalid'
  if (message.includes('permission') || failure.code === 'UNAUTHORIZED' || failure.code === 'FORBIDDEN')
    return 'inviteForbidden'
  return 'inviteFailed'
}
