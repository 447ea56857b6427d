import { ApiError, ERROR_CODES, LostResponseError } from './api-error'

/**
 * Parses the JSON of a response. Returns `undefined` for an empty one, and throws an `ApiError` for an error response.
 */
export async function readJson<T>(response: Response): Promise<T> {
  const text = await response.text().catch(throwLostResponse)
  if (!response.ok) throw failureOf(response, text)
  if (text.trim() === '') return undefined as T
  try {
    return JSON.parse(text)
  } catch {
    throw unreadable(response)
  }
}

export async function readBlob(response: Response): Promise<Blob> {
  return requireOk(response).blob().catch(throwLostResponse)
}

/** Throws if the request has failed. For responses that aren't JSON: the error has only the status and its text. */
export function requireOk(response: Response): Response {
  if (!response.ok) throw new ApiError('HTTP_ERROR', response.statusText, undefined, undefined, response.status)
  // An HTML page may come from a proxy, and must not be saved as the user's report. Stored pages have .html in their
  // URL.
  const isPage = response.headers.get('content-type')?.startsWith('text/html')
  if (isPage && !/^[^?]*\.x?html?(\?|$)/i.test(response.url)) throw unreadable(response)
  return response
}

/** The error for a successful response that comes from a proxy instead of the backend. */
function unreadable({ status }: Response): LostResponseError {
  const message = 'The server sent an answer that the dashboard cannot read.'
  return new LostResponseError(ERROR_CODES.INTERNAL, message, undefined, undefined, status)
}

export const UNREACHABLE_MESSAGE = 'Cannot connect to server. Check if the gateway is running.'

/**
 * Replaces the browser's error if a response doesn't arrive, or is incomplete: `fetch(url).catch(throwLostResponse)`.
 */
export function throwLostResponse(): never {
  throw new LostResponseError('NETWORK_ERROR', UNREACHABLE_MESSAGE)
}

/**
 * Proxies use these statuses if the backend doesn't respond. It may still process the request. Errors of the backend
 * itself are JSON.
 */
const PROXY_ERRORS = [502, 503, 504]

/**
 * Returns the error message of a failed response, which may be JSON or plain text. Empty for an HTML page. Throws a
 * `LostResponseError` if a proxy reports that the backend didn't respond.
 */
export async function readErrorMessage(response: Response): Promise<string> {
  const text = (await response.text().catch(throwLostResponse)).trim()
  const failure = failureOf(response, text)
  if (failure instanceof LostResponseError) throw failure
  if (parseBody(text)) return failure.message
  return text.startsWith('<') ? '' : text
}

interface ErrorBody {
  code?: unknown
  message?: unknown
  retryable?: unknown
  error?: ErrorBody | string
}

function failureOf(response: Response, text: string): ApiError {
  const given = parseBody(text)
  if (!given && PROXY_ERRORS.includes(response.status))
    return new LostResponseError('NETWORK_ERROR', UNREACHABLE_MESSAGE, undefined, undefined, response.status)
  const body = given ?? { error: response.statusText }
  const error = typeof body.error === 'object' && body.error !== null ? body.error : undefined
  const code = textOf(error?.code) ?? textOf(body.code) ?? 'HTTP_ERROR'
  const message = textOf(error?.message) ?? textOf(body.error) ?? textOf(body.message) ?? response.statusText
  const retryable = [error?.retryable, body.retryable].find((value) => typeof value === 'boolean')
  return new ApiError(code, message, body, retryable as boolean | undefined, response.status)
}

function parseBody(text: string): ErrorBody | undefined {
  try {
    const body = JSON.parse(text)
    return typeof body === 'object' && body !== null ? body : undefined
  } catch {
    return undefined
  }
}

function textOf(value: unknown): string | undefined {
  return typeof value === 'string' && value !== '' ? value : undefined
}
