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
export function getInviteError(error: unknown) {
  if (!(error instanceof ApiError)) return 'inviteFailed'
  const message = error.message.toLowerCase()
  if (message.includes('limit')) return 'memberLimitReached'
  if (error.code === 'INVALID_REQUEST' || message === 'invalid email') return 'emailInvalid'
  if (message.includes('permission') || error.code === 'UNAUTHORIZED' || error.code === 'FORBIDDEN')
    return 'inviteForbidden'
  return 'inviteFailed'
}
