import { guardUntilSettled } from '@/foundation/leaving/leave-guards'
import { type AuthStore, hasSessionChanged } from '@/foundation/session/auth-store'
import { ApiError, asReadError, ERROR_CODES, ignoreNotFound, LostResponseError, SessionChangedError } from './api-error'
import { readBlob, readJson, requireOk, throwLostResponse } from './http-response'
import { PrefetchedResponses } from './prefetched-responses'
import { serverTime, syncServerClock } from './server-clock'
import { signOut } from './sign-out'
import type { TokenRefresh } from './token-refresh'
import { apiUrl, isBackendUrl } from './urls'
import { waitForReconnect } from './wait-for-reconnect'

/** Falsy values are omitted. To send a zero, pass the string "0". */
export type QueryParams = Record<string, string | number | boolean | null | undefined>

const JSON_TYPE = { 'Content-Type': 'application/json' }

/**
 * The client of the REST API. Ids in paths must be encoded by `pathSegment`. Requests reject with an `ApiError`. If the
 * access token has expired, it is renewed and the request is repeated.
 */
export class HttpClient {
  #session: AuthStore
  #tokens: TokenRefresh
  #language: () => string
  #portal: string | undefined
  #prefetched = new PrefetchedResponses()

  /**
   * `language` returns the language for the server's responses. `portal` is the customer portal, if one is configured.
   */
  constructor(session: AuthStore, tokens: TokenRefresh, language: () => string, portal?: string) {
    this.#session = session
    this.#tokens = tokens
    this.#language = language
    this.#portal = portal
  }

  get<T = unknown>(path: string, query?: QueryParams): Promise<T> {
    const url = this.rawUrl(path, query)
    const prefetched = this.#prefetched.take(url, () => this.get<T>(path, query))
    return prefetched ?? this.#request(url, { headers: JSON_TYPE }, readJson<T>)
  }

  /** Prefetches the response for the next `get` of the same path. */
  prefetch(path: string) {
    this.#prefetched.prefetch(this.rawUrl(path), () => this.get(path))
  }

  clearPrefetched() {
    this.#prefetched.clear()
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

  /** Also resolves if the record no longer exists. */
  delete(path: string, body?: object): Promise<unknown> {
    const response = body
      ? this.#sendJson('DELETE', path, body)
      : this.#request(this.rawUrl(path), { method: 'DELETE' }, readJson)
    return response.catch(ignoreNotFound)
  }

  /** Sends a form with files. Until the upload is finished, signing out or closing the tab needs a confirmation. */
  upload<T = unknown>(path: string, form: FormData): Promise<T> {
    // macOS splits accented letters in file names into two characters. The server would treat them as different names.
    for (const [field, value] of [...form])
      if (value instanceof File) form.set(field, value, value.name.normalize('NFC'))
    return guardUntilSettled(this.#request(this.rawUrl(path), { method: 'POST', body: form }, readJson<T>))
  }

  fetchBlob(path: string, query?: QueryParams): Promise<Blob> {
    return this.#fetchFile(this.rawUrl(path, query), {})
  }

  /**
   * Like `fetchBlob`, for a URL from the backend. Requests to other hosts contain no session headers. Protocols other
   * than http and https, such as `data:`, are rejected.
   */
  async downloadBlob(url: string): Promise<Blob> {
    const { protocol } = apiUrl(url)
    if (protocol !== 'https:' && protocol !== 'http:')
      throw new ApiError(ERROR_CODES.INVALID_REQUEST, `Nothing can be downloaded from a "${protocol}" address`)
    // The storage host would have to allow this header (CORS), which most hosts don't.
    const headers = isBackendUrl(url) ? JSON_TYPE : undefined
    return this.#fetchFile(this.rawUrl(url), { headers })
  }

  /** Returns the response itself, to read its body while it arrives. */
  streamFetch(path: string, signal?: AbortSignal): Promise<Response> {
    return this.#request(this.rawUrl(path), { signal }, async (response) => requireOk(response))
  }

  /** The absolute URL that `get` requests. */
  rawUrl(path: string, query: QueryParams = {}): string {
    const url = apiUrl(path)
    for (const [name, value] of Object.entries(query)) if (value) url.searchParams.append(name, String(value))
    return url.href
  }

  /**
   * The session's headers, for requests that don't use this client. An arrow function, so that it can be passed as a
   * callback.
   */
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
   * Like `fetch`, with the session's headers for requests to the backend. If the access token has expired, it is
   * renewed and the request is repeated. `since` is the time of the user's request, if it was delayed.
   */
  async fetchWithAuth(url: string, init: RequestInit, since?: number): Promise<Response> {
    if (!isBackendUrl(url)) return fetch(url, init).catch(throwLostResponse)
    if (this.#isReconnecting()) await waitForReconnect(this.#session, { isMutation: !!init.method, since })
    const sender = this.#session.getState()
    const send = async () => {
      const sentAt = Date.now()
      const headers = { ...init.headers, ...this.getAuthHeaders() }
      const response = await fetch(url, { ...init, headers }).catch(throwLostResponse)
      syncServerClock(response.headers.get('date'), sentAt)
      return response
    }
    const response = await send()
    if (response.status !== 401 || !(await isExpired(response)) || !(await this.#tokens.renew(sender))) return response
    // The workspace may have changed during the renewal. The request must not be repeated for the new one.
    return hasSessionChanged(sender, this.#session.getState()) ? response : send()
  }

  #isReconnecting(): boolean {
    const { connected, isOffline } = this.#session.getState()
    return !connected && !isOffline
  }

  #sendJson<T>(method: string, path: string, body?: object, signal?: AbortSignal): Promise<T> {
    const init = { method, headers: JSON_TYPE, body: body && JSON.stringify(body), signal }
    return this.#request(this.rawUrl(path), init, readJson<T>)
  }

  /**
   * Without `since`, a download is repeated after a disconnection however long ago it began. That is safe, because a
   * download is never the first step of a change.
   */
  #fetchFile(url: string, init: RequestInit): Promise<Blob> {
    return this.#request(url, init, readBlob, null)
  }

  /**
   * Sends a request and reads its response. `since` limits how late it may be sent. Otherwise a computer that wakes up
   * could repeat it hours later, and even a read may be the first step of a change.
   */
  async #request<T>(
    url: string,
    init: RequestInit,
    read: (response: Response) => Promise<T>,
    since: number | null = serverTime(),
  ): Promise<T> {
    const sender = this.#session.getState()
    const isOutdated = () => hasSessionChanged(sender, this.#session.getState())
    const send = async () => read(await this.fetchWithAuth(url, init, since ?? undefined))
    try {
      const response = await send().catch(async (failure) => {
        if (init.method || !(failure instanceof LostResponseError)) throw failure
        // The socket notices a lost connection slightly later than this request.
        await new Promise((resolve) => setTimeout(resolve, 100))
        if (!this.#isReconnecting()) throw failure
        return send()
      })
      // A response for the previous user or workspace must not be used for the current one.
      if (isOutdated()) throw new SessionChangedError()
      return response
    } catch (failure) {
      if (isOutdated()) throw new SessionChangedError()
      if (failure instanceof ApiError && failure.code === 'TENANT_ACCESS_REVOKED')
        void signOut(this.#session, { isRevoked: true })
      throw init.method ? failure : asReadError(failure)
    }
  }
}

async function isExpired(response: Response): Promise<boolean> {
  const failure = await readJson(response.clone()).catch((error) => error)
  return failure instanceof ApiError && failure.code === ERROR_CODES.UNAUTHORIZED
}
