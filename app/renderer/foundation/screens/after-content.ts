import { queryClient } from '../cache/query-client'
import { isCodeLoading } from '../connection/load-code'

const MOMENT = 100

/** Settles once the screen has all that it shows. What is fetched ahead waits for that, and then takes nobody's turn. */
export async function afterContent(): Promise<void> {
  do await new Promise((resolve) => setTimeout(resolve, MOMENT))
  while (isCodeLoading() || queryClient.isFetching({ predicate: ({ state }) => state.status === 'pending' }) > 0)
}
