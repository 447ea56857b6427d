import { ApiError, LostAnswer } from '../connection/api-error'
import { translator } from '../texts/translator'

/**
 * The message of a failure. What the backend says about its own breakdown isn't shown: people get the shared text
 * that something went wrong.
 */
export function getErrorMessage(error: unknown): string {
  if (!(error instanceof Error) || isBreakdown(error)) return translator.t('common:errors.serverError')
  return error instanceof ApiError && error.code === 'NETWORK_ERROR'
    ? translator.t('common:errors.network')
    : error.message
}

/** Why a change failed, for the place where it was asked for. After a lost answer it may have been made. */
export function getChangeFailure(failure: unknown): string {
  return failure instanceof LostAnswer ? translator.t('common:answerLost.message') : getErrorMessage(failure)
}

function isBreakdown(error: Error): boolean {
  if (!(error instanceof ApiError)) return false
  return (
    error.code === 'INTERNAL' || error.code === 'UNAVAILABLE' || (error.code === 'HTTP_ERROR' && !error.message.trim())
  )
}
