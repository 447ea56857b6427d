import { SessionLeft } from './api-error'

/**
 * Answers that were asked for ahead of the code that needs them. Each is handed over once, to the first who asks the
 * same.
 */
export class AskedAhead {
  #answers = new Map<string, Promise<unknown>>()

  /** Asks, unless that is done already. */
  keep(question: string, ask: () => Promise<unknown>) {
    if (this.#answers.has(question)) return
    const answer = ask()
    this.#answers.set(question, answer)
    // Whoever takes it asks again.
    answer.catch(() => {})
  }

  /** Only a success counts: whoever gets a failure asks `again`. */
  take<Answer>(question: string, again: () => Promise<Answer>): Promise<Answer> | undefined {
    const answer = this.#answers.get(question) as Promise<Answer> | undefined
    this.#answers.delete(question)
    return answer?.catch((failure) => {
      if (failure instanceof SessionLeft) throw failure
      return again()
    })
  }

  /** What nobody has asked for by now would only get old. */
  forget() {
    this.#answers.clear()
  }
}
