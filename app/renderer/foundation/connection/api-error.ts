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

const CONFLICT_CODES: string[] = [ERROR_CODES.ALREADY_EXISTS, ERROR_CODES.FAILED_PRECONDITION, ERROR_CODES.NOT_FOUND]

/** Whether a refusal rests on what is stored by now, such as a newer revision, and not on what was sent. */
export function isConflict(failure: unknown): boolean {
  if (!(failure instanceof ApiError)) return false
  return failure.httpStatus === 409 || CONFLICT_CODES.includes(failure.code) || failure.message.includes('conflict')
}

/** The connection ended, or the time was up, before the answer came: what was asked for may have been done. */
export class LostAnswer extends ApiError {}
