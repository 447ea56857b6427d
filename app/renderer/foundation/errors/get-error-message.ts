import { ApiError } from '../connection/api-error'
import { translator } from '../texts/translator'

/**
 * The message of a failure. What the backend says about its own breakdown isn't shown: people get the shared text
 * that something went wrong.
 */
export function getErrorMessage(error: unknown): string {
  if (!(error instanceof Error) || isBreakdown(error)) return translator.t('common:errors.serverError')
  return error.message
}

function isBreakdown(error: Error): boolean {
  if (!(error instanceof ApiError)) return false
  return (
    error.code === 'INTERNAL' || error.code === 'UNAVAILABLE' || (error.code === 'HTTP_ERROR' && !error.message.trim())
  )
}
