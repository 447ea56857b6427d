import { type AuthStore, type Credentials, hasSessionChanged } from '@/foundation/session/auth-store'
import { ApiError, asReadError, ERROR_CODES, ignoreNotFound, LostResponseError, SessionChangedError } from './api-error'
import { takeEarlySocket } from './early-socket'
import { GATEWAY_METHODS, type GatewayMethod } from './gateway-methods'
import type { ConnectResult, GatewayEvent, GatewayRequest, GatewayResponse, PendingPairing } from './gateway-protocol'
import { connectParams, isSameLogin, membershipOf } from './handshake'
import { PendingCalls } from './pending-calls'
import { PrefetchedResponses } from './prefetched-responses'
import { serverTime } from './server-clock'
import { signOut } from './sign-out'
import type { TokenRefresh } from './token-refresh'
import { gatewayUrl } from './urls'
import { waitForReconnect } from './wait-for-reconnect'

/**
 * `waiting`: disconnected, with the next attempt scheduled. `unreachable`: rejected several times, so attempts are
 * rare.
 */
type ConnectionStatus = 'idle' | 'connecting' | 'connected' | 'waiting' | 'unreachable'

type EventHandler = (...given: never[]) => void

const CALL_TIMEOUT = 30_000
const HANDSHAKE_TIMEOUT = 10_000
const MAX_DELAY = 30_000
const MAX_REJECTIONS = 3
const PAIRING_INTERVAL = 5_000

// Proxies close a connection that is silent for a minute, and a sleeping computer loses it without an event.
const CHECK_INTERVAL = 5_000
const MAX_SILENCE = 45_000
const PROBE_TIMEOUT = 5_000

/** The connection to the gateway, for requests and events. It reconnects automatically. */
export class GatewayClient {
  #session: AuthStore
  #tokens: TokenRefresh
  #language: () => string
  #status: ConnectionStatus = 'idle'
  #rejection: ApiError | undefined
  #listeners = new Set<() => void>()
  #handlers = new Map<string, Set<EventHandler>>()
  #calls = new PendingCalls()
  #prefetched = new PrefetchedResponses()

  /** The current socket. Events of previous sockets are ignored. */
  #socket: WebSocket | undefined
  /** The timeout of the handshake, or the delay of the next attempt. */
  #timer: ReturnType<typeof setTimeout> | undefined
  #checkTimer: ReturnType<typeof setInterval> | undefined
  #lastCheckAt = 0
  #lastMessageAt = 0
  #isProbing = false
  #hasOpened = false
  #attempt = 0
  /** Consecutive connections that were opened, but closed before the handshake succeeded. */
  #rejections = 0
  #hasRenewed = false

  constructor(session: AuthStore, tokens: TokenRefresh, language: () => string) {
    this.#session = session
    this.#tokens = tokens
    this.#language = language
  }

  get status(): ConnectionStatus {
    return this.#status
  }

  /** The error with which the server rejected the last handshake, if it did. */
  get rejection(): ApiError | undefined {
    return this.#rejection
  }

  get isConnected(): boolean {
    return this.#status === 'connected' && this.#socket?.readyState === WebSocket.OPEN
  }

  /**
   * Whether the connection has been lost for more than 4 seconds. Calls fail then; until then they wait for the
   * reconnect.
   */
  get isOffline(): boolean {
    return this.#session.getState().isOffline
  }

  /**
   * Sends a request and resolves with the payload of the response. Rejects with an `ApiError`. A deletion also resolves
   * if the record no longer exists.
   */
  call<Payload = unknown>(method: GatewayMethod, params?: object, timeoutMs = CALL_TIMEOUT): Promise<Payload> {
    const prefetched = this.#prefetched.take(requestKey(method, params), () =>
      this.call<Payload>(method, params, timeoutMs),
    )
    if (prefetched) return prefetched
    const sender = this.#session.getState()
    return this.#callWithRetry<Payload>(method, params, timeoutMs).catch((failure) => {
      if (hasSessionChanged(sender, this.#session.getState())) throw new SessionChangedError()
      if (GATEWAY_METHODS[method] === 'delete') return ignoreNotFound(failure) as Payload
      throw isRead(method) ? asReadError(failure) : failure
    })
  }

  /** Prefetches the response for the next `call` with the same arguments. */
  prefetch(method: GatewayMethod, params?: object) {
    this.#prefetched.prefetch(requestKey(method, params), () => this.call(method, params))
  }

  clearPrefetched() {
    this.#prefetched.clear()
  }

  /**
   * Subscribes to an event. The handler gets its payload. With `*` it gets the name and the payload of all events.
   * Returns a function that unsubscribes.
   */
  on(event: string, handler: EventHandler): () => void {
    const handlers = this.#handlers.get(event) ?? new Set()
    this.#handlers.set(event, handlers.add(handler))
    return () => handlers.delete(handler)
  }

  /** Calls the listener whenever `status` changes. */
  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  /** Connects immediately with the current session, and replaces an existing connection. */
  connect() {
    this.#attempt = 0
    this.#rejections = 0
    this.#rejection = undefined
    this.#hasRenewed = false
    this.#lastCheckAt = Date.now()
    this.#checkTimer ??= setInterval(() => this.#check(), CHECK_INTERVAL)
    this.#open()
  }

  disconnect() {
    clearInterval(this.#checkTimer)
    this.#checkTimer = undefined
    this.#close()
    this.#setStatus('idle')
  }

  /** For the "Retry" button. */
  readonly retry = () => {
    if (this.#status === 'idle' || this.isConnected) return
    const rejection = this.#rejection
    this.connect()
    // The error is shown until the next handshake is finished.
    this.#rejection = rejection
  }

  /**
   * Call this when the network or the computer may be active again. It reconnects without waiting for the next attempt,
   * or checks whether the connection is still alive.
   */
  wake() {
    if (this.#status === 'waiting' || this.#status === 'unreachable') this.connect()
    else if (this.isConnected && Date.now() - this.#lastMessageAt > CHECK_INTERVAL) void this.#probe()
  }

  #open() {
    this.#close()
    const socket = takeEarlySocket() ?? new WebSocket(gatewayUrl())
    this.#socket = socket
    this.#hasOpened = false
    this.#setStatus('connecting')
    this.#timer = setTimeout(() => this.#scheduleRetry(socket), HANDSHAKE_TIMEOUT)
    if (socket.readyState === WebSocket.OPEN) void this.#handshake(socket)
    else socket.onopen = () => this.#handshake(socket)
    socket.onmessage = (message) => socket === this.#socket && this.#receive(message.data)
    socket.onclose = () => this.#scheduleRetry(socket)
  }

  async #handshake(socket: WebSocket) {
    this.#hasOpened = true
    const sent = this.#session.getState()
    const params = connectParams(sent, this.#language())
    let result: ConnectResult | PendingPairing
    try {
      result = await this.#request(socket, 'connect', params, HANDSHAKE_TIMEOUT)
    } catch (failure) {
      if (socket !== this.#socket) return
      const { code } = failure as ApiError
      if (code === ERROR_CODES.UNAUTHORIZED && !this.#hasRenewed) return this.#renewTokens(socket, sent)
      const isUnavailable = failure instanceof LostResponseError || code === ERROR_CODES.UNAVAILABLE
      this.#rejection = isUnavailable ? undefined : (failure as ApiError)
      return this.#scheduleRetry(socket)
    }
    if (socket !== this.#socket) return
    if (!isSameLogin(sent, this.#session.getState())) this.#open()
    else if (result.status === 'pending_pairing') this.#awaitPairing(result)
    else this.#completeHandshake(result)
  }

  #completeHandshake(result: ConnectResult) {
    clearTimeout(this.#timer)
    this.#attempt = 0
    this.#rejections = 0
    this.#rejection = undefined
    this.#hasRenewed = false
    this.#setStatus('connected')
    this.#session.getState().setConnected(membershipOf(result))
  }

  async #renewTokens(socket: WebSocket, sent: Credentials) {
    // The server may close the rejected socket during the renewal, which would schedule a second attempt.
    socket.onclose = null
    clearTimeout(this.#timer)
    this.#hasRenewed = await this.#tokens.renew(sent)
    if (socket !== this.#socket) return
    if (this.#hasRenewed) return this.#open()
    // A failed renewal must not count as a rejection by the gateway.
    this.#hasOpened = false
    this.#scheduleRetry(socket)
  }

  /** The device has to be approved first: shows the pairing code and retries until then. */
  #awaitPairing({ pairing_code, sender_id }: PendingPairing) {
    this.#close()
    this.#setStatus('waiting')
    this.#session.getState().setPairing({ code: pairing_code, senderId: sender_id })
    this.#timer = setTimeout(() => this.#open(), PAIRING_INTERVAL)
  }

  /** Schedules the next attempt after a connection was closed or couldn't be opened. */
  #scheduleRetry(socket: WebSocket) {
    if (socket !== this.#socket) return
    if (this.#hasOpened && this.#status !== 'connected') this.#rejections += 1
    this.#close()
    // Never gives up: a wall display has no user who could click "Retry" after an outage.
    const isRejected = this.#rejections >= MAX_REJECTIONS
    const delay = isRejected ? MAX_DELAY : Math.min(1000 * 2 ** this.#attempt, MAX_DELAY)
    this.#timer = setTimeout(() => this.#open(), delay)
    this.#attempt += 1
    this.#setStatus(isRejected ? 'unreachable' : 'waiting')
  }

  /** Closes the socket and cancels the next attempt, so that there is never more than one of each. */
  #close() {
    clearTimeout(this.#timer)
    const socket = this.#socket
    this.#socket = undefined
    socket?.close()
    this.#calls.abandon()
    this.#session.getState().setDisconnected()
  }

  /** Repeats a read once if its response was lost in a short disconnection. */
  async #callWithRetry<Payload>(
    method: GatewayMethod,
    params: object | undefined,
    timeoutMs: number,
  ): Promise<Payload> {
    const since = serverTime()
    try {
      return await this.#send<Payload>(method, params, timeoutMs, since)
    } catch (failure) {
      if (!(failure instanceof LostResponseError) || this.isConnected || this.isOffline || !isRead(method))
        throw failure
      return this.#send(method, params, timeoutMs, since)
    }
  }

  async #send<Payload>(
    method: GatewayMethod,
    params: object | undefined,
    timeoutMs: number,
    since: number,
  ): Promise<Payload> {
    if (this.#socket && this.isConnected) return this.#request(this.#socket, method, params, timeoutMs)
    // A closing socket may fire its event much later.
    if (this.#socket && this.#status === 'connected') this.#scheduleRetry(this.#socket)
    if (this.isOffline) throw new ApiError(ERROR_CODES.UNAVAILABLE, 'WebSocket not connected')
    await waitForReconnect(this.#session, { isMutation: !isRead(method), since })
    return this.#send(method, params, timeoutMs, since)
  }

  #request<Payload>(socket: WebSocket, method: string, params: object | undefined, timeoutMs: number) {
    return this.#calls.open<Payload>(method, timeoutMs, (id) =>
      socket.send(JSON.stringify({ type: 'req', id, method, params } satisfies GatewayRequest)),
    )
  }

  #receive(data: unknown) {
    this.#lastMessageAt = Date.now()
    const frame = parseFrame(data)
    if (frame?.type === 'event') this.#emit(frame)
    if (frame?.type !== 'res') return
    this.#calls.settle(frame)
    if (frame.error?.code === 'TENANT_ACCESS_REVOKED') void signOut(this.#session, { isRevoked: true })
  }

  #emit({ event, payload }: GatewayEvent) {
    const named = [...(this.#handlers.get(event) ?? [])].map((handler) => () => handler(payload as never))
    const general = [...(this.#handlers.get('*') ?? [])].map(
      (handler) => () => handler(event as never, payload as never),
    )
    for (const handle of [...named, ...general]) {
      try {
        handle()
      } catch (failure) {
        console.error(`A handler of the event "${event}" failed`, failure)
      }
    }
  }

  #setStatus(status: ConnectionStatus) {
    if (status === this.#status) return
    this.#status = status
    for (const listener of this.#listeners) listener()
  }

  /** Detects by the clock that the computer was asleep, and by its silence that the connection may be dead. */
  #check() {
    const now = Date.now()
    const hasSlept = now - this.#lastCheckAt > 3 * CHECK_INTERVAL
    this.#lastCheckAt = now
    if (hasSlept && !this.isConnected) this.connect()
    else if (this.isConnected && (hasSlept || now - this.#lastMessageAt > MAX_SILENCE)) void this.#probe()
  }

  /** Sends a request to test the connection, and replaces the connection if no message arrives. */
  async #probe() {
    const socket = this.#socket
    const sentAt = Date.now()
    if (!socket || this.#isProbing) return
    this.#isProbing = true
    await this.#request(socket, 'health', undefined, PROBE_TIMEOUT).catch(() => {})
    this.#isProbing = false
    if (socket === this.#socket && this.#lastMessageAt < sentAt) this.connect()
  }
}

const isRead = (method: GatewayMethod) => GATEWAY_METHODS[method] === 'read'

function requestKey(method: GatewayMethod, params: object = {}): string {
  return method + JSON.stringify(params)
}

function parseFrame(data: unknown): GatewayResponse | GatewayEvent | undefined {
  try {
    return JSON.parse(String(data)) ?? undefined
  } catch {
    return undefined
  }
}
