import type { QueryClient, QueryKey } from '@tanstack/react-query'

/** What is being read of each cache, by its key, and whether it became old meanwhile. */
const reading = new WeakMap<QueryClient, Map<string, { isOld: boolean }>>()

/**
 * Reads data again that an event has made old: once at a time, and once more when further events came meanwhile. A busy
 * workspace has more events than a slow server has answers, and each would otherwise drop the answer on its way.
 */
export async function steadyRefresh(cache: QueryClient, queryKey: QueryKey): Promise<void> {
  const running = reading.get(cache) ?? new Map<string, { isOld: boolean }>()
  reading.set(cache, running)
  const name = JSON.stringify(queryKey)
  const current = running.get(name)
  if (current) {
    current.isOld = true
    return
  }
  const read = { isOld: true }
  running.set(name, read)
  while (read.isOld) {
    read.isOld = false
    await cache.invalidateQueries({ queryKey })
  }
  running.delete(name)
}
