/**
 * Logs an error with its reason and throws it again, for requests whose screen only shows a general message.
 *
 * @example http.get(path).catch(logAndRethrow('Failed to fetch agents'))
 */
export function logAndRethrow(message: string) {
  return (error: unknown): never => {
    console.error(message, error)
    throw error
  }
}
