import { queryClient } from '../cache/query-client'
import { isImporting } from '../connection/import-with-retry'

const POLL_INTERVAL = 100

/**
 * Resolves once the code and the initial data of the screen have loaded. Await it before prefetching, so that
 * prefetches don't delay visible content.
 */
export async function whenContentLoaded(): Promise<void> {
  do await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL))
  while (isImporting() || queryClient.isFetching({ predicate: ({ state }) => state.status === 'pending' }) > 0)
}
