export const ERROR_CODES = {
  INVALID_REQUEST: 'INVALID_REQUEST',
  UNAUTHORIZED: 'UNAUTHORIZED',
  NOT_FOUND: 'NOT_FOUND',
  NOT_LINKED: 'NOT_LINKED',
  NOT_PAIRED: 'NOT_PAIRED',
  AGENT_TIMEOUT: 'AGENT_TIMEOUT',
  UNAVAILABLE: 'UNAVAILABLE',
  ALREADY_EXISTS: 'ALREADY_EXISTS',
  RESOURCE_EXHAUSTED: 'RESOURCE_EXHAUSTED',
  FAILED_PRECONDITION: 'FAILED_PRECONDITION',
  INTERNAL: 'INTERNAL',
} as const

/** The error with which both clients reject. */
export class ApiError extends Error {
  override readonly name = 'ApiError'

  constructor(
    readonly code: string,
    message: string,
    readonly details?: unknown,
    /** Whether a retry may succeed, according to the server. Undefined if it doesn't say so. */
    readonly retryable?: boolean,
    /** Only for errors of the REST API. */
    readonly httpStatus?: number,
  ) {
    super(message)
  }
}

/**
 * Whether the requested record doesn't exist. Some errors of the REST API have no code, so the status is checked too.
 */
export function isNotFound(failure: unknown): boolean {
  return failure instanceof ApiError && (failure.httpStatus === 404 || failure.code === ERROR_CODES.NOT_FOUND)
}

/** Treats a deletion as successful if the record no longer exists: `request.catch(ignoreNotFound)`. */
export function ignoreNotFound(failure: unknown): undefined {
  if (!isNotFound(failure)) throw failure
}

const CONFLICT_CODES: string[] = [ERROR_CODES.ALREADY_EXISTS, ERROR_CODES.FAILED_PRECONDITION]

/** Whether a request was rejected because the record has been changed or deleted since it was loaded. */
export function isConflict(failure: unknown): boolean {
  if (!(failure instanceof ApiError)) return false
  return (
    isNotFound(failure) ||
    failure.httpStatus === 409 ||
    CONFLICT_CODES.includes(failure.code) ||
    failure.message.includes('conflict')
  )
}

/**
 * The response to a mutation was lost: the connection was closed, the request timed out, or a proxy responded instead
 * of the backend. The server may have made the change. Requests that only read reject with a plain `ApiError` instead.
 */
export class LostResponseError extends ApiError {}

/** Converts a lost response to a plain `ApiError`, for requests that only read: repeating them does no harm. */
export function asReadError(failure: unknown): unknown {
  if (!(failure instanceof LostResponseError)) return failure
  return new ApiError(failure.code, failure.message, undefined, undefined, failure.httpStatus)
}

/** The user has signed out or changed the workspace before the response arrived. No toast is shown for this error. */
export class SessionChangedError extends ApiError {
  constructor() {
    super(ERROR_CODES.UNAVAILABLE, 'The session changed before the response arrived')
  }
}
