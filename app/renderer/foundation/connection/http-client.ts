import { holdDuring } from '@/foundation/leaving/holds'
import { type AuthStore, hasLeft } from '@/foundation/session/auth-store'
import { apiAddress, isBackendAddress } from './addresses'
import { ApiError, ERROR_CODES, LostAnswer, nothingChanged, SessionLeft, unlessGone } from './api-error'
import { AskedAhead } from './asked-ahead'
import { blinkOver } from './blink-over'
import { lost, readBlob, readJson, requireSuccess } from './http-answer'
import { hearServerTime, serverTime } from './server-clock'
import { signOut } from './sign-out'
import type { TokenRefresh } from './token-refresh'

/** Values that are empty, zero or false are left out: a zero that counts travels as the text "0". */
export type Query = Record<string, string | number | boolean | null | undefined>

const JSON_TYPE = { 'Content-Type': 'application/json' }

/**
 * The REST API. Paths are those of the backend; ids in them go through `pathSegment`. Failures are `ApiError`s.
 * An expired access token is renewed and the request repeated, unseen by the caller.
 */
export class HttpClient {
  #session: AuthStore
  #tokens: TokenRefresh
  #language: () => string
  #portal: string | undefined
  #ahead = new AskedAhead()

  /** `language` is the one that the server should answer in, `portal` the customer portal served, if any. */
  constructor(session: AuthStore, tokens: TokenRefresh, language: () => string, portal?: string) {
    this.#session = session
    this.#tokens = tokens
    this.#language = language
    this.#portal = portal
  }

  get<T = unknown>(path: string, query?: Query): Promise<T> {
    const address = this.rawUrl(path, query)
    const known = this.#ahead.take(address, () => this.get<T>(path, query))
    return known ?? this.#exchange(address, { headers: JSON_TYPE }, readJson<T>)
  }

  /** Asks what the next `get` of the same address wants to know. */
  askAhead(path: string) {
    this.#ahead.keep(this.rawUrl(path), () => this.get(path))
  }

  forgetAhead() {
    this.#ahead.forget()
  }

  post<T = unknown>(path: string, body?: object, { signal }: { signal?: AbortSignal } = {}): Promise<T> {
    return this.#sendJson('POST', path, body, signal)
  }

  put<T = unknown>(path: string, body?: object): Promise<T> {
    return this.#sendJson('PUT', path, body)
  }

  patch<T = unknown>(path: string, body?: object): Promise<T> {
    return this.#sendJson('PATCH', path, body)
  }

  /** Resolves too when it was gone already. */
  delete(path: string, body?: object): Promise<unknown> {
    const answer = body
      ? this.#sendJson('DELETE', path, body)
      : this.#exchange(this.rawUrl(path), { method: 'DELETE' }, readJson)
    return answer.catch(unlessGone)
  }

  /** The form brings its own content type. Nobody leaves unasked while a file is on its way. */
  upload<T = unknown>(path: string, form: FormData): Promise<T> {
    // A Mac parts letters and accents in the names of files, which would stand beside the same names of others.
    for (const [field, value] of [...form])
      if (value instanceof File) form.set(field, value, value.name.normalize('NFC'))
    return holdDuring(this.#exchange(this.rawUrl(path), { method: 'POST', body: form }, readJson<T>))
  }

  fetchBlob(path: string, query?: Query): Promise<Blob> {
    return this.#fetchFile(this.rawUrl(path, query), {})
  }

  /**
   * Like `fetchBlob`, for an address as the backend gave it. On another host it is fetched without the session, and what
   * no server holds (`data:`, `file:`) isn't fetched at all.
   */
  async downloadBlob(address: string): Promise<Blob> {
    const { protocol } = apiAddress(address)
    if (protocol !== 'https:' && protocol !== 'http:')
      throw new ApiError(ERROR_CODES.INVALID_REQUEST, `Nothing can be downloaded from a "${protocol}" address`)
    // A storage host would have to allow the content type first, which most don't.
    const headers = isBackendAddress(address) ? JSON_TYPE : undefined
    return this.#fetchFile(this.rawUrl(address), { headers })
  }

  /** The raw answer, to be read while it arrives. */
  streamFetch(path: string, signal?: AbortSignal): Promise<Response> {
    return this.#exchange(this.rawUrl(path), { signal }, async (response) => requireSuccess(response))
  }

  /** The absolute address that `get` would request. */
  rawUrl(path: string, query: Query = {}): string {
    const address = apiAddress(path)
    for (const [name, value] of Object.entries(query)) if (value) address.searchParams.append(name, String(value))
    return address.href
  }

  /** For the few requests to the backend that don't go through this client. Bound, so that it can be passed on. */
  readonly getAuthHeaders = (): Record<string, string> => {
    const { token, userId, senderID, tenantSlug } = this.#session.getState()
    const headers = {
      Authorization: token && `Bearer ${token}`,
      'X-Tavelmir-User-Id': userId,
      'X-Tavelmir-Sender-Id': senderID,
      'X-Tavelmir-Tenant-Id': tenantSlug,
      'Accept-Language': this.#language(),
      'X-Tavelmir-Portal': this.#portal ?? '',
    }
    return Object.fromEntries(Object.entries(headers).filter(([, value]) => value))
  }

  /**
   * Fetches with the session's headers, and once more with new ones when the access token had expired. `since` is when it
   * was first asked for.
   */
  async fetchAsMember(address: string, init: RequestInit, since?: number): Promise<Response> {
    if (!isBackendAddress(address)) return fetch(address, init).catch(lost)
    if (this.#isBlinking()) await blinkOver(this.#session, { changes: !!init.method, since })
    const sender = this.#session.getState()
    const send = async () => {
      const sentAt = Date.now()
      const headers = { ...init.headers, ...this.getAuthHeaders() }
      const response = await fetch(address, { ...init, headers }).catch(lost)
      hearServerTime(response.headers.get('date'), sentAt)
      return response
    }
    const response = await send()
    if (response.status !== 401 || !(await isExpired(response)) || !(await this.#tokens.renew(sender))) return response
    // A change meant for one workspace must not be repeated in the next.
    return hasLeft(sender, this.#session.getState()) ? response : send()
  }

  #isBlinking(): boolean {
    const { connected, isAway } = this.#session.getState()
    return !connected && !isAway
  }

  #sendJson<T>(method: string, path: string, body?: object, signal?: AbortSignal): Promise<T> {
    const init = { method, headers: JSON_TYPE, body: body && JSON.stringify(body), signal }
    return this.#exchange(this.rawUrl(path), init, readJson<T>)
  }

  /** It may take its time, and no change begins with it: a gap of the line only makes it later. */
  #fetchFile(address: string, init: RequestInit): Promise<Blob> {
    return this.#exchange(address, init, readBlob, null)
  }

  /** A change may begin with a reading, and must not go out hours later when a computer wakes up: hence `since`. */
  async #exchange<T>(
    address: string,
    init: RequestInit,
    read: (response: Response) => Promise<T>,
    since: number | null = serverTime(),
  ): Promise<T> {
    const sender = this.#session.getState()
    const isLate = () => hasLeft(sender, this.#session.getState())
    const ask = async () => read(await this.fetchAsMember(address, init, since ?? undefined))
    try {
      const answer = await ask().catch(async (failure) => {
        if (init.method || !(failure instanceof LostAnswer)) throw failure
        // The socket notices a moment later that the line is cut.
        await new Promise((resolve) => setTimeout(resolve, 100))
        if (!this.#isBlinking()) throw failure
        return ask()
      })
      // Nothing that was loaded or stored for one user may be handled as the next one's.
      if (isLate()) throw new SessionLeft()
      return answer
    } catch (failure) {
      if (isLate()) throw new SessionLeft()
      if (failure instanceof ApiError && failure.code === 'TENANT_ACCESS_REVOKED')
        void signOut(this.#session, { isRevoked: true })
      throw init.method ? failure : nothingChanged(failure)
    }
  }
}

async function isExpired(response: Response): Promise<boolean> {
  const failure = await readJson(response.clone()).catch((error) => error)
  return failure instanceof ApiError && failure.code === ERROR_CODES.UNAUTHORIZED
}
