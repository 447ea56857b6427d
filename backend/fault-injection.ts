import { setTimeout as wait } from 'node:timers/promises'
import { RequestError } from './area'

/** A request to the backend. `name` is a gateway method, or a route as its area defines it: "GET /v1/agents/:id". */
export interface ReceivedRequest {
  name: string
  params: Record<string, unknown>
  /** The path and the query of an HTTP request. Empty for a gateway method. */
  url: string
  userId: string
  at: number
}

interface Rule {
  name: string
  times: number
  apply: (params: Record<string, unknown>, handle: () => unknown) => unknown
}

interface Hold {
  name: string
  times: number
  reached: Gate
  released: Gate
}

/**
 * Lets tests replace, delay, hold back and lose responses. All methods take the name of a gateway method, such as
 * "agents.list", or of a route, such as "GET /v1/agents/:id".
 */
export class FaultInjection {
  readonly received: ReceivedRequest[] = []
  #rules: Rule[] = []
  #delays = new Map<string, number>()
  #holds: Hold[] = []

  /**
   * Responds with a fixed value, or with the result of a function. The function gets the parameters, and a callback
   * that runs the actual handler.
   */
  respond(name: string, value: unknown, { times = Number.POSITIVE_INFINITY } = {}) {
    const apply = typeof value === 'function' ? (value as Rule['apply']) : () => value
    this.#rules.push({ name, times, apply })
  }

  /** Responds with an error, `times` times or always. */
  fail(
    name: string,
    { code = 'INTERNAL', message = 'The backend failed on purpose', status = undefined as number | undefined } = {},
    { times = Number.POSITIVE_INFINITY } = {},
  ) {
    this.respond(name, () => Promise.reject(new RequestError(code, message, status)), { times })
  }

  /**
   * Handles the request, but loses the response: HTTP requests get a proxy's 504 page, and a gateway connection is
   * closed.
   */
  lose(name: string, { times = Number.POSITIVE_INFINITY } = {}) {
    const apply = async (_: unknown, handle: () => unknown) => {
      await handle()
      return new Response('<html>504 Gateway Timeout</html>', { status: 504, headers: { 'content-type': 'text/html' } })
    }
    this.#rules.push({ name, times, apply })
  }

  /** Delays the handling of all requests with this name. The name "*" delays all that have no delay of their own. */
  delay(name: string, milliseconds: number) {
    this.#delays.set(name, milliseconds)
  }

  /**
   * Holds back the next `times` responses with this name, or all, until the returned function is called. The requests
   * are handled immediately, so that the responses contain the data of that moment. The returned function first waits
   * until a response is held back.
   */
  hold(name: string, { times = Number.POSITIVE_INFINITY } = {}): () => Promise<void> {
    const hold: Hold = { name, times, reached: new Gate(), released: new Gate() }
    this.#holds.push(hold)
    return async () => {
      await hold.reached.opened
      hold.times = 0
      hold.released.open()
    }
  }

  /** Removes all replaced responses, errors and delays, and releases the responses that are held back. */
  clear() {
    this.#rules = []
    this.#delays.clear()
    for (const hold of this.#holds.splice(0)) hold.released.open()
  }

  /** Returns the requests so far, optionally only those with this name. */
  requests(name?: string): ReceivedRequest[] {
    return name ? this.received.filter((request) => request.name === name) : this.received
  }

  async run(request: ReceivedRequest, handle: () => unknown): Promise<unknown> {
    this.received.push(request)
    const hold = this.#holds.find((one) => one.name === request.name && one.times > 0)
    if (!hold) return this.#applyRule(request, handle)
    hold.times -= 1
    const held = this.#applyRule(request, handle).then((value) =>
      value instanceof Response ? value : structuredClone(value),
    )
    await Promise.allSettled([held])
    hold.reached.open()
    await hold.released.opened
    return held
  }

  async #applyRule(request: ReceivedRequest, handle: () => unknown): Promise<unknown> {
    const delay = this.#delays.get(request.name) ?? this.#delays.get('*')
    if (delay) await wait(delay)
    const rule = this.#rules.findLast((one) => one.name === request.name && one.times > 0)
    if (!rule) return handle()
    rule.times -= 1
    return rule.apply(request.params, handle)
  }
}

class Gate {
  open = () => {}
  readonly opened = new Promise<void>((resolve) => {
    this.open = resolve
  })
}
