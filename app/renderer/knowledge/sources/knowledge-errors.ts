import { ApiError } from '@/foundation/connection/api-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { type TextNamespaces, translator } from '@/foundation/texts/translator'

/** The error codes of the knowledge service that have a text of their own. */
type KnowledgeErrorCode = keyof TextNamespaces['knowledge']['errors']

export const KNOWLEDGE_ERROR_CODES: readonly KnowledgeErrorCode[] = [
  'knowledge_source_managed',
  'knowledge_source_job_in_progress',
  'knowledge_source_deleted',
  'knowledge_source_not_deleted',
  'knowledge_source_restore_invalid',
  'provider_unavailable',
  'provider_billing',
  'provider_auth',
  'provider_model_missing',
  'provider_rate_limited',
  'capability_unavailable',
  'stage_failed',
  'attempts_exhausted',
  'partial_ineligible',
]

/** The message to show for a failed request of the knowledge base. */
export function getKnowledgeErrorText(error: unknown): string {
  const code = knowledgeErrorCodeOf(error)
  if (code) return translator.t(`knowledge:errors.${code}`)
  const message = error instanceof Error ? error.message.trim().toLowerCase() : ''
  const isTechnical = message === 'invalid scope' || TECHNICAL.some((part) => message.includes(part))
  return (!isTechnical && getErrorMessage(error).trim()) || translator.t('knowledge:states.fallbackError')
}

const TECHNICAL = ['invalid request body', 'requires shared tenant scope', 'json: unknown field']

function isKnowledgeErrorCode(code: unknown): code is KnowledgeErrorCode {
  return KNOWLEDGE_ERROR_CODES.some((known) => known === code)
}

/** The error's own code, or the first one in its details. */
function knowledgeErrorCodeOf(error: unknown): KnowledgeErrorCode | undefined {
  if (!(error instanceof ApiError)) return undefined
  if (isKnowledgeErrorCode(error.code)) return error.code
  const details = recordOf(error.details)
  const inner = recordOf(details.error)
  const code = [inner.error_code, inner.code, details.error_code, details.code].find((one) => !!one)
  return isKnowledgeErrorCode(code) ? code : undefined
}

/** For deletions: ignores the error if another user has already moved the source to the trash. */
export function ignoreAlreadyInTrash(failure: unknown) {
  if (knowledgeErrorCodeOf(failure) !== 'knowledge_source_deleted') throw failure
}

function recordOf(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {}
}

/** Whether another user has changed the source since it was loaded. */
export function isVersionConflict(error: unknown): boolean {
  return (
    error instanceof ApiError &&
    ['HTTP_ERROR', 'ALREADY_EXISTS', 'FAILED_PRECONDITION'].includes(error.code) &&
    /conflict|current version|already updated|mismatch/i.test(error.message)
  )
}
