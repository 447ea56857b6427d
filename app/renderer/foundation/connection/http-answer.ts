import { ApiError, ERROR_CODES, LostAnswer } from './api-error'

/** The JSON of an answer, nothing for an empty one, or the failure that it tells as an `ApiError`. */
export async function readJson<T>(response: Response): Promise<T> {
  const text = await response.text().catch(lost)
  if (!response.ok) throw failureOf(response, text)
  if (text.trim() === '') return undefined as T
  try {
    return JSON.parse(text)
  } catch {
    throw unreadable(response)
  }
}

export async function readBlob(response: Response): Promise<Blob> {
  return requireSuccess(response).blob().catch(lost)
}

/** For answers that aren't JSON: the failure is told by the status alone. */
export function requireSuccess(response: Response): Response {
  if (!response.ok) throw new ApiError('HTTP_ERROR', response.statusText, undefined, undefined, response.status)
  // Nobody shall open the page of a proxy as their report. A stored page has its name in the address.
  const isPage = response.headers.get('content-type')?.startsWith('text/html')
  if (isPage && !/^[^?]*\.x?html?(\?|$)/i.test(response.url)) throw unreadable(response)
  return response
}

/** A page of some proxy in between, answered as if all were well. */
function unreadable({ status }: Response): LostAnswer {
  const message = 'The server sent an answer that the dashboard cannot read.'
  return new LostAnswer(ERROR_CODES.INTERNAL, message, undefined, undefined, status)
}

export const OUT_OF_REACH = 'Cannot connect to server. Check if the gateway is running.'

/** Stands in for whatever the browser says when an answer doesn't come, or not to its end. */
export function lost(): never {
  throw new LostAnswer('NETWORK_ERROR', OUT_OF_REACH)
}

/** With these a proxy tells that the backend is silent, which may work on. The backend's own refusals are JSON. */
const SILENT_BACKEND = [502, 503, 504]

/** Why a request was refused: the message of the usual answer, or a text as it came, but no page of some proxy. */
export async function refusalOf(response: Response): Promise<string> {
  const text = (await response.text().catch(lost)).trim()
  const failure = failureOf(response, text)
  if (failure instanceof LostAnswer) throw failure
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
  if (!given && SILENT_BACKEND.includes(response.status))
    return new LostAnswer('NETWORK_ERROR', OUT_OF_REACH, undefined, undefined, response.status)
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
