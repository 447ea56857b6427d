import type { Query, QueryCache } from '@tanstack/react-query'

/**
 * Waits until the screen shows the data that a save has changed. Call it before the save, and the returned function
 * after it. The promise resolves at once, unless a refetch has failed: then it waits for the next successful one, which
 * may never come.
 */
export function whenRefetched(cache: QueryCache): () => Promise<void> {
  // Queries that had already failed before the save must not block it.
  const failures = new Map(cache.getAll().map((query) => [query, query.state.errorUpdateCount]))
  const hasFailed = (query: Query) =>
    query.getObserversCount() > 0 &&
    query.state.status === 'error' &&
    query.state.errorUpdateCount > (failures.get(query) ?? 0)
  const isUpToDate = () => !cache.getAll().some(hasFailed)

  return async () => {
    if (!isUpToDate())
      await new Promise<void>((resolve) => {
        const unsubscribe = cache.subscribe(() => {
          if (!isUpToDate()) return
          unsubscribe()
          resolve()
        })
      })
    // React renders the new data before this timer fires.
    await new Promise((resolve) => setTimeout(resolve))
  }
}
