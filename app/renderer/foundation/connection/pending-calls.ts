import { ApiError, ERROR_CODES, LostResponseError } from './api-error'
import type { GatewayResponse } from './gateway-protocol'

interface PendingCall {
  resolve: (payload: unknown) => void
  reject: (failure: ApiError) => void
  timer: ReturnType<typeof setTimeout>
}

/** The requests of a connection that are still waiting for a response. */
export class PendingCalls {
  #calls = new Map<string, PendingCall>()
  #lastId = 0

  /** Calls `send` with a new id, and waits for the response with the same id. */
  open<Payload>(method: string, timeoutMs: number, send: (id: string) => void): Promise<Payload> {
    return new Promise<Payload>((resolve, reject) => {
      this.#lastId += 1
      const id = `${Date.now().toString(36)}-${this.#lastId}`
      const timer = setTimeout(() => {
        this.#calls.delete(id)
        reject(new LostResponseError(ERROR_CODES.AGENT_TIMEOUT, `${method} timed out after ${timeoutMs}ms`))
      }, timeoutMs)
      this.#calls.set(id, { resolve: resolve as PendingCall['resolve'], reject, timer })
      send(id)
    })
  }

  settle({ id, ok, payload, error }: GatewayResponse) {
    const call = this.#calls.get(id)
    if (!call) return
    this.#calls.delete(id)
    clearTimeout(call.timer)
    if (ok) return call.resolve(payload)
    const { code = ERROR_CODES.INTERNAL, message = '', details, retryable } = error ?? {}
    call.reject(new ApiError(code, message, details, retryable))
  }

  /** Rejects all requests, after the connection was closed. */
  abandon() {
    for (const { reject, timer } of this.#calls.values()) {
      clearTimeout(timer)
      reject(new LostResponseError(ERROR_CODES.UNAVAILABLE, 'The connection closed before the response arrived'))
    }
    this.#calls.clear()
  }
}
