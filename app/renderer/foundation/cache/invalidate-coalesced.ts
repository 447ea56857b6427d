import type { QueryClient, QueryKey } from '@tanstack/react-query'

/** The running refetches of each cache by query key, and whether further events have arrived since they began. */
const runningRefetches = new WeakMap<QueryClient, Map<string, { isOutdated: boolean }>>()

/**
 * Invalidates queries after an event, with one refetch at a time: all events that arrive meanwhile cause a single
 * further one. Otherwise each event would cancel the running refetch. With a slow server and many events, none would
 * ever finish.
 */
export async function invalidateCoalesced(cache: QueryClient, queryKey: QueryKey): Promise<void> {
  const refetches = runningRefetches.get(cache) ?? new Map<string, { isOutdated: boolean }>()
  runningRefetches.set(cache, refetches)
  const name = JSON.stringify(queryKey)
  const current = refetches.get(name)
  if (current) {
    current.isOutdated = true
    return
  }
  const refetch = { isOutdated: true }
  refetches.set(name, refetch)
  while (refetch.isOutdated) {
    refetch.isOutdated = false
    await cache.invalidateQueries({ queryKey })
  }
  refetches.delete(name)
}
