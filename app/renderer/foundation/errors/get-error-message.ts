import { ApiError, LostResponseError } from '../connection/api-error'
import { translator } from '../texts/translator'

/** Returns the message of an error. Internal errors of the backend are replaced by a general text. */
export function getErrorMessage(error: unknown): string {
  if (!(error instanceof Error) || isInternalError(error)) return translator.t('common:errors.serverError')
  return error instanceof ApiError && error.code === 'NETWORK_ERROR'
    ? translator.t('common:errors.network')
    : error.message
}

/**
 * Returns the message of a failed mutation, to be shown next to its form. After a lost response, it says that the
 * change may have been saved.
 */
export function getMutationErrorMessage(failure: unknown): string {
  return failure instanceof LostResponseError ? translator.t('common:responseLost.message') : getErrorMessage(failure)
}

function isInternalError(error: Error): boolean {
  if (!(error instanceof ApiError)) return false
  return (
    error.code === 'INTERNAL' || error.code === 'UNAVAILABLE' || (error.code === 'HTTP_ERROR' && !error.message.trim())
  )
}
