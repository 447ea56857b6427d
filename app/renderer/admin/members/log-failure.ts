/**
 * Logs an error with its reason and throws it again, for requests whose screen only shows a general message.
 *
 * @example http.get(path).catch(logFailure('Failed to fetch agents'))
 */
export function logFailure(what: string) {
  return (failure: unknown): never => {
    console.error(what, failure)
    throw failure
  }
}
