import { queryClient } from '../cache/query-client'
import { isCodeLoading } from '../connection/load-code'

const POLL_INTERVAL = 100

/**
 * Resolves once the code and the initial data of the screen have loaded. Await it before prefetching, so that
 * prefetches don't delay visible content.
 */
export async function afterContent(): Promise<void> {
  do await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL))
  while (isCodeLoading() || queryClient.isFetching({ predicate: ({ state }) => state.status === 'pending' }) > 0)
}
