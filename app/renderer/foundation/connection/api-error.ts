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

/** The one kind of failure that both clients report. */
export class ApiError extends Error {
  override readonly name = 'ApiError'

  constructor(
    readonly code: string,
    message: string,
    readonly details?: unknown,
    /** Whether the server says that trying again may help; absent when it says nothing. */
    readonly retryable?: boolean,
    /** Of an answer over HTTP. */
    readonly httpStatus?: number,
  ) {
    super(message)
  }
}

/** Whether what was asked for doesn't exist, or no longer. Not every refusal has a code, but all have a status. */
export function isMissing(failure: unknown): boolean {
  return failure instanceof ApiError && (failure.httpStatus === 404 || failure.code === ERROR_CODES.NOT_FOUND)
}

/** For the failure of a deletion: what somebody else has deleted already is gone, as was wanted. */
export function unlessGone(failure: unknown): undefined {
  if (!isMissing(failure)) throw failure
}

const CONFLICT_CODES: string[] = [ERROR_CODES.ALREADY_EXISTS, ERROR_CODES.FAILED_PRECONDITION]

/** Whether a refusal rests on what is stored by now, such as a newer revision, and not on what was sent. */
export function isConflict(failure: unknown): boolean {
  if (!(failure instanceof ApiError)) return false
  return (
    isMissing(failure) ||
    failure.httpStatus === 409 ||
    CONFLICT_CODES.includes(failure.code) ||
    failure.message.includes('conflict')
  )
}

/**
 * The connection ended, the time was up, or something in between answered in place of the backend: the change that was
 * asked for may have been made. What only reads has no lost answers: it fails, and can be asked for again.
 */
export class LostAnswer extends ApiError {}

/** A failure of what changes nothing, such as a reading: a lost answer is one like any other there. */
export function nothingChanged(failure: unknown): unknown {
  if (!(failure instanceof LostAnswer)) return failure
  return new ApiError(failure.code, failure.message, undefined, undefined, failure.httpStatus)
}

/** The user or the workspace was left before the answer came: it concerns nobody any more, and no toast tells of it. */
export class SessionLeft extends ApiError {
  constructor() {
    super(ERROR_CODES.UNAVAILABLE, 'The session was left before the answer came')
  }
}
