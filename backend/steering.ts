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
  apply: (params: Record<string, unknown>) => unknown
}

/** How a test makes the backend answer otherwise than it would: by the name of a gateway method or a route. */
export class Steering {
  readonly seen: SeenCall[] = []
  #rules: Rule[] = []
  #delays = new Map<string, number>()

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

  /** Lets every answer to this name, or to "*" all of them, wait. */
  delay(name: string, milliseconds: number) {
    this.#delays.set(name, milliseconds)
  }

  /** Takes back all answers, failures and delays. */
  clear() {
    this.#rules = []
    this.#delays.clear()
  }

  /** The calls seen so far, of one name or all. */
  calls(name?: string): SeenCall[] {
    return name ? this.seen.filter((call) => call.name === name) : this.seen
  }

  async run(call: SeenCall, answer: () => unknown): Promise<unknown> {
    this.seen.push(call)
    const delay = this.#delays.get(call.name) ?? this.#delays.get('*')
    if (delay) await wait(delay)
    const rule = this.#rules.findLast((one) => one.name === call.name && one.times > 0)
    if (!rule) return answer()
    rule.times -= 1
    return rule.apply(call.params)
  }
}
