import { setTimeout as wait } from 'node:timers/promises'
import { Refusal } from './area'

/** One call as it reached the backend. `name` is a gateway method, or a route as its area writes it. */
export interface SeenCall {
  name: string
  params: Record<string, unknown>
  /** Path with query of a request; empty for a gateway method. */
  address: string
  userId: string
  at: number
}

interface Rule {
  name: string
  times: number
  apply: (params: Record<string, unknown>, answer: () => unknown) => unknown
}

interface Hold {
  name: string
  times: number
  reached: Gate
  released: Gate
}

/** How a test makes the backend answer otherwise than it would: by the name of a gateway method or a route. */
export class Steering {
  readonly seen: SeenCall[] = []
  #rules: Rule[] = []
  #delays = new Map<string, number>()
  #holds: Hold[] = []

  /** Answers with this value, or with what this function makes of the parameters. */
  answer(name: string, value: unknown, { times = Number.POSITIVE_INFINITY } = {}) {
    const apply = typeof value === 'function' ? (value as Rule['apply']) : () => value
    this.#rules.push({ name, times, apply })
  }

  /** Refuses, `times` times or always. */
  fail(
    name: string,
    { code = 'INTERNAL', message = 'The backend failed on purpose', status = undefined as number | undefined } = {},
    { times = Number.POSITIVE_INFINITY } = {},
  ) {
    this.answer(name, () => Promise.reject(new Refusal(code, message, status)), { times })
  }

  /**
   * Does what is asked, but the answer is lost on its way: a proxy sends a page of its own in its place, or cuts the
   * gateway's connection.
   */
  lose(name: string, { times = Number.POSITIVE_INFINITY } = {}) {
    const apply = async (_: unknown, answer: () => unknown) => {
      await answer()
      return new Response('<html>504 Gateway Timeout</html>', { status: 504, headers: { 'content-type': 'text/html' } })
    }
    this.#rules.push({ name, times, apply })
  }

  /** Lets every answer to this name, or to "*" all of them, wait. */
  delay(name: string, milliseconds: number) {
    this.#delays.set(name, milliseconds)
  }

  /**
   * Keeps back the answers to this name, the next `times` or all, until the function it returns is called. They are
   * made when they are asked for, so that they tell of data as it was then. The function waits for the first one.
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

  /** Takes back all answers, failures and delays, and lets go of what is held. */
  clear() {
    this.#rules = []
    this.#delays.clear()
    for (const hold of this.#holds.splice(0)) hold.released.open()
  }

  /** The calls seen so far, of one name or all. */
  calls(name?: string): SeenCall[] {
    return name ? this.seen.filter((call) => call.name === name) : this.seen
  }

  async run(call: SeenCall, answer: () => unknown): Promise<unknown> {
    this.seen.push(call)
    const hold = this.#holds.find((one) => one.name === call.name && one.times > 0)
    if (!hold) return this.#answer(call, answer)
    hold.times -= 1
    const held = this.#answer(call, answer).then((value) =>
      value instanceof Response ? value : structuredClone(value),
    )
    await Promise.allSettled([held])
    hold.reached.open()
    await hold.released.opened
    return held
  }

  async #answer(call: SeenCall, answer: () => unknown): Promise<unknown> {
    const delay = this.#delays.get(call.name) ?? this.#delays.get('*')
    if (delay) await wait(delay)
    const rule = this.#rules.findLast((one) => one.name === call.name && one.times > 0)
    if (!rule) return answer()
    rule.times -= 1
    return rule.apply(call.params, answer)
  }
}

class Gate {
  open = () => {}
  readonly opened = new Promise<void>((resolve) => {
    this.open = resolve
  })
}
