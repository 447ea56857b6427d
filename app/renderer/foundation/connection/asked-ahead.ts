/**
 * Answers that were asked for ahead of the code that needs them. Each is handed over once, to the first who asks the
 * same.
 */
export class AskedAhead {
  #answers = new Map<string, Promise<unknown>>()

  keep(question: string, answer: Promise<unknown>) {
    this.#answers.set(question, answer)
    // Whoever takes it hears of a failure.
    answer.catch(() => {})
  }

  take<Answer>(question: string): Promise<Answer> | undefined {
    const answer = this.#answers.get(question) as Promise<Answer> | undefined
    this.#answers.delete(question)
    return answer
  }

  /** What nobody has asked for by now would only get old. */
  forget() {
    this.#answers.clear()
  }
}
