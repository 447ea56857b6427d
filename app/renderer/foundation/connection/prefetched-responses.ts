import { SessionChangedError } from './api-error'

/**
 * Responses that are requested before the code that needs them is loaded. Each one is returned once, to the next
 * request with the same key.
 */
export class PrefetchedResponses {
  #responses = new Map<string, Promise<unknown>>()

  /** Sends the request, unless there is already one with this key. */
  prefetch(key: string, send: () => Promise<unknown>) {
    if (this.#responses.has(key)) return
    const response = send()
    this.#responses.set(key, response)
    // Prevents an unhandled rejection. `take` sends a failed request again.
    response.catch(() => {})
  }

  /** Returns the prefetched response, if there is one. If it has failed, `retry` is called instead. */
  take<Result>(key: string, retry: () => Promise<Result>): Promise<Result> | undefined {
    const response = this.#responses.get(key) as Promise<Result> | undefined
    this.#responses.delete(key)
    return response?.catch((failure) => {
      if (failure instanceof SessionChangedError) throw failure
      return retry()
    })
  }

  /** Removes unused responses, which would be outdated by the time they are needed. */
  clear() {
    this.#responses.clear()
  }
}
