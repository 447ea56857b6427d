import { type AuthStore, type Credentials, hasLeft } from '@/foundation/session/auth-store'
import { gatewayAddress } from './addresses'
import { ApiError, ERROR_CODES, LostAnswer, nothingChanged, SessionLeft, unlessGone } from './api-error'
import { AskedAhead } from './asked-ahead'
import { blinkOver } from './blink-over'
import { takeFirstSocket } from './first-socket'
import { GATEWAY_METHODS, type GatewayMethod } from './gateway-methods'
import type { ConnectResult, GatewayEvent, GatewayRequest, GatewayResponse, PendingPairing } from './gateway-protocol'
import { connectParams, isSameLogin, membershipOf } from './handshake'
import { PendingCalls } from './pending-calls'
import { serverTime } from './server-clock'
import { signOut } from './sign-out'
import type { TokenRefresh } from './token-refresh'

/** `waiting`: lost, the next try is planned. `unreachable`: refused several times, so the tries are rare. */
type ConnectionStatus = 'idle' | 'connecting' | 'connected' | 'waiting' | 'unreachable'

type EventHandler = (...given: never[]) => void

const CALL_TIMEOUT = 30_000
const HANDSHAKE_TIMEOUT = 10_000
const LONGEST_WAIT = 30_000
const MOST_REFUSALS = 3
const PAIRING_INTERVAL = 5_000

// Proxies cut a connection that is silent for a minute, and a sleeping computer loses it without notice.
const CLOCK_INTERVAL = 5_000
const LONGEST_SILENCE = 45_000
const PROBE_TIMEOUT = 5_000

/** The one connection to the gateway: requests, answers and events. It comes back by itself when it is lost. */
export class GatewayClient {
  #session: AuthStore
  #tokens: TokenRefresh
  #language: () => string
  #status: ConnectionStatus = 'idle'
  #refusal: ApiError | undefined
  #listeners = new Set<() => void>()
  #handlers = new Map<string, Set<EventHandler>>()
  #calls = new PendingCalls()
  #ahead = new AskedAhead()

  /** The socket that counts. Whatever a former one still reports is ignored. */
  #socket: WebSocket | undefined
  #timer: ReturnType<typeof setTimeout> | undefined
  #clock: ReturnType<typeof setInterval> | undefined
  #tickedAt = 0
  #heardAt = 0
  #isProbing = false
  #hasOpened = false
  #attempt = 0
  /** Connections in a row that opened and were closed before the handshake succeeded. */
  #refusals = 0
  #hasRenewed = false

  constructor(session: AuthStore, tokens: TokenRefresh, language: () => string) {
    this.#session = session
    this.#tokens = tokens
    this.#language = language
  }

  get status(): ConnectionStatus {
    return this.#status
  }

  /** Why the server let the latest connection in no further, though it was there. */
  get refusal(): ApiError | undefined {
    return this.#refusal
  }

  get isConnected(): boolean {
    return this.#status === 'connected' && this.#socket?.readyState === WebSocket.OPEN
  }

  /** Whether the connection is lost for longer than a blink of the line: only then nothing can be asked for. */
  get isAway(): boolean {
    return this.#session.getState().isAway
  }

  /**
   * Sends a request and resolves with the payload of its answer. Rejects with an `ApiError`, but not when what it deletes
   * was gone already.
   */
  call<Payload = unknown>(method: GatewayMethod, params?: object, timeoutMs = CALL_TIMEOUT): Promise<Payload> {
    const known = this.#ahead.take(questionOf(method, params), () => this.call<Payload>(method, params, timeoutMs))
    if (known) return known
    const sender = this.#session.getState()
    return this.#ask<Payload>(method, params, timeoutMs).catch((failure) => {
      if (hasLeft(sender, this.#session.getState())) throw new SessionLeft()
      if (GATEWAY_METHODS[method] === 'delete') return unlessGone(failure) as Payload
      throw isRead(method) ? nothingChanged(failure) : failure
    })
  }

  /** Asks what the next `call` with the same words wants to know. */
  askAhead(method: GatewayMethod, params?: object) {
    this.#ahead.keep(questionOf(method, params), () => this.call(method, params))
  }

  forgetAhead() {
    this.#ahead.forget()
  }

  /**
   * Listens to one event, whose payload the handler gets, or to all of them as `*`, where it gets name and payload.
   * Returns a function that ends it.
   */
  on(event: string, handler: EventHandler): () => void {
    const handlers = this.#handlers.get(event) ?? new Set()
    this.#handlers.set(event, handlers.add(handler))
    return () => handlers.delete(handler)
  }

  /** Tells of every change of `status`. */
  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  /** Connects at once for the session as it is now, whatever went before. */
  connect() {
    this.#attempt = 0
    this.#refusals = 0
    this.#refusal = undefined
    this.#hasRenewed = false
    this.#tickedAt = Date.now()
    this.#clock ??= setInterval(() => this.#tick(), CLOCK_INTERVAL)
    this.#open()
  }

  disconnect() {
    clearInterval(this.#clock)
    this.#clock = undefined
    this.#drop()
    this.#show('idle')
  }

  /** What the user's "Retry" does. */
  readonly retry = () => {
    if (this.#status === 'idle' || this.isConnected) return
    const refusal = this.#refusal
    this.connect()
    // Stands until the next answer.
    this.#refusal = refusal
  }

  /** To be told when network or computer may have come back: doesn't wait for the planned try. */
  wake() {
    if (this.#status === 'waiting' || this.#status === 'unreachable') this.connect()
    else if (this.isConnected && Date.now() - this.#heardAt > CLOCK_INTERVAL) void this.#probe()
  }

  #open() {
    this.#drop()
    const socket = takeFirstSocket() ?? new WebSocket(gatewayAddress())
    this.#socket = socket
    this.#hasOpened = false
    this.#show('connecting')
    this.#timer = setTimeout(() => this.#lose(socket), HANDSHAKE_TIMEOUT)
    if (socket.readyState === WebSocket.OPEN) void this.#shakeHands(socket)
    else socket.onopen = () => this.#shakeHands(socket)
    socket.onmessage = (message) => socket === this.#socket && this.#receive(message.data)
    socket.onclose = () => this.#lose(socket)
  }

  async #shakeHands(socket: WebSocket) {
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
      const isSilent = failure instanceof LostAnswer || code === ERROR_CODES.UNAVAILABLE
      this.#refusal = isSilent ? undefined : (failure as ApiError)
      return this.#lose(socket)
    }
    if (socket !== this.#socket) return
    if (!isSameLogin(sent, this.#session.getState())) this.#open()
    else if (result.status === 'pending_pairing') this.#awaitPairing(result)
    else this.#begin(result)
  }

  #begin(result: ConnectResult) {
    clearTimeout(this.#timer)
    this.#attempt = 0
    this.#refusals = 0
    this.#refusal = undefined
    this.#hasRenewed = false
    this.#show('connected')
    this.#session.getState().setConnected(membershipOf(result))
  }

  async #renewTokens(socket: WebSocket, sent: Credentials) {
    // The server may close the refused socket meanwhile, which would plan a second way back.
    socket.onclose = null
    clearTimeout(this.#timer)
    this.#hasRenewed = await this.#tokens.renew(sent)
    if (socket !== this.#socket) return
    if (this.#hasRenewed) return this.#open()
    // No answer about the tokens is no refusal by the gateway.
    this.#hasOpened = false
    this.#lose(socket)
  }

  /** Somebody has to approve this device: shows the code and asks again until that is done. */
  #awaitPairing({ pairing_code, sender_id }: PendingPairing) {
    this.#drop()
    this.#show('waiting')
    this.#session.getState().setPairing({ code: pairing_code, senderId: sender_id })
    this.#timer = setTimeout(() => this.#open(), PAIRING_INTERVAL)
  }

  /** Plans the next try after a connection that ended by itself or never came to be. */
  #lose(socket: WebSocket) {
    if (socket !== this.#socket) return
    if (this.#hasOpened && this.#status !== 'connected') this.#refusals += 1
    this.#drop()
    // Never given up: a screen on a wall has nobody who presses "Retry" once the server has started.
    const isRefused = this.#refusals >= MOST_REFUSALS
    const delay = isRefused ? LONGEST_WAIT : Math.min(1000 * 2 ** this.#attempt, LONGEST_WAIT)
    this.#timer = setTimeout(() => this.#open(), delay)
    this.#attempt += 1
    this.#show(isRefused ? 'unreachable' : 'waiting')
  }

  /** Ends what is there, so that there is never a second socket or a second planned try. */
  #drop() {
    clearTimeout(this.#timer)
    const socket = this.#socket
    this.#socket = undefined
    socket?.close()
    this.#calls.abandon()
    this.#session.getState().setDisconnected()
  }

  /** A reading that is lost in a blink of the line is asked again, once. */
  async #ask<Payload>(method: GatewayMethod, params: object | undefined, timeoutMs: number): Promise<Payload> {
    const since = serverTime()
    try {
      return await this.#send<Payload>(method, params, timeoutMs, since)
    } catch (failure) {
      if (!(failure instanceof LostAnswer) || this.isConnected || this.isAway || !isRead(method)) throw failure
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
    // One that is closing may tell so much later.
    if (this.#socket && this.#status === 'connected') this.#lose(this.#socket)
    if (this.isAway) throw new ApiError(ERROR_CODES.UNAVAILABLE, 'WebSocket not connected')
    await blinkOver(this.#session, { changes: !isRead(method), since })
    return this.#send(method, params, timeoutMs, since)
  }

  #request<Payload>(socket: WebSocket, method: string, params: object | undefined, timeoutMs: number) {
    return this.#calls.open<Payload>(method, timeoutMs, (id) =>
      socket.send(JSON.stringify({ type: 'req', id, method, params } satisfies GatewayRequest)),
    )
  }

  #receive(data: unknown) {
    this.#heardAt = Date.now()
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
    for (const tell of [...named, ...general]) {
      try {
        tell()
      } catch (failure) {
        console.error(`A handler of the event "${event}" failed`, failure)
      }
    }
  }

  #show(status: ConnectionStatus) {
    if (status === this.#status) return
    this.#status = status
    for (const listener of this.#listeners) listener()
  }

  /** Notices a sleep of the computer by the clock, and a connection that died without notice by its silence. */
  #tick() {
    const now = Date.now()
    const hasSlept = now - this.#tickedAt > 3 * CLOCK_INTERVAL
    this.#tickedAt = now
    if (hasSlept && !this.isConnected) this.connect()
    else if (this.isConnected && (hasSlept || now - this.#heardAt > LONGEST_SILENCE)) void this.#probe()
  }

  /** Asks anything: whatever comes back proves the connection. Without a word it is replaced. */
  async #probe() {
    const socket = this.#socket
    const asked = Date.now()
    if (!socket || this.#isProbing) return
    this.#isProbing = true
    await this.#request(socket, 'health', undefined, PROBE_TIMEOUT).catch(() => {})
    this.#isProbing = false
    if (socket === this.#socket && this.#heardAt < asked) this.connect()
  }
}

const isRead = (method: GatewayMethod) => GATEWAY_METHODS[method] === 'read'

function questionOf(method: GatewayMethod, params: object = {}): string {
  return method + JSON.stringify(params)
}

function parseFrame(data: unknown): GatewayResponse | GatewayEvent | undefined {
  try {
    return JSON.parse(String(data)) ?? undefined
  } catch {
    return undefined
  }
}
