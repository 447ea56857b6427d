import type { Query, QueryCache } from '@tanstack/react-query'

/**
 * Begins before a save. What it gives resolves once the screen shows all that the save has made stale: at once, but for
 * what couldn't be read, which may be never.
 */
export function whenReadAgain(cache: QueryCache): () => Promise<void> {
  // What has failed before is marked like what a change makes stale.
  const failures = new Map(cache.getAll().map((query) => [query, query.state.errorUpdateCount]))
  const isUnread = (query: Query) =>
    query.getObserversCount() > 0 &&
    query.state.status === 'error' &&
    query.state.errorUpdateCount > (failures.get(query) ?? 0)
  const isAllRead = () => !cache.getAll().some(isUnread)

  return async () => {
    if (!isAllRead())
      await new Promise<void>((resolve) => {
        const stop = cache.subscribe(() => {
          if (!isAllRead()) return
          stop()
          resolve()
        })
      })
    // What the cache has told by now is drawn before this.
    await new Promise((resolve) => setTimeout(resolve))
  }
}
