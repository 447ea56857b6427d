import type { UseQueryResult } from '@tanstack/react-query'
import { useEffectEvent, useLayoutEffect, useState } from 'react'

/**
 * Loads the latest version of a record for a form that edits it. The result is loading until a fetch that started after
 * mounting has finished. With an outdated version from the cache, a save could undo changes by others. Pass the result
 * to `DataState`, and give the component a `key` for each record:
 *
 *   const query = useFreshRecord(useOrder(id))
 *   <DataState query={query} skeleton={…}>{(order) => <OrderForm order={order} />}</DataState>
 *
 * Afterwards the record follows the cache, and is never loading again, which would unmount the form.
 */
export function useFreshRecord<Data>(query: UseQueryResult<Data>) {
  const { data, error, status, fetchStatus, isStale, isEnabled, refetch } = query
  const [firstFetch, setFirstFetch] = useState<'running' | 'failed' | 'done'>('running')
  // Our fetch has failed, but a later one of another component has succeeded.
  if (firstFetch === 'failed' && status === 'success') setFirstFetch('done')

  async function fetchLatest() {
    const previousUpdate = query.dataUpdatedAt
    let result = await refetch()
    // A mutation that updates the cache cancels running fetches. The result is then still the old data, so fetch again.
    while (result.isSuccess && result.dataUpdatedAt === previousUpdate) result = await refetch()
    setFirstFetch((now) => (now === 'done' || result.isSuccess ? 'done' : 'failed'))
  }
  // Effects run again when a hidden screen is shown. By then the record may have been loaded.
  const start = useEffectEvent(() => firstFetch === 'running' && fetchLatest())
  // Runs before the effect of `useQuery`, which then shares this request.
  useLayoutEffect(() => {
    if (isEnabled) void start()
  }, [isEnabled])

  return {
    data: firstFetch === 'done' ? data : undefined,
    error: firstFetch === 'running' ? null : error,
    isSuccess: firstFetch === 'done' && status === 'success',
    fetchStatus: firstFetch === 'running' && isEnabled ? ('fetching' as const) : fetchStatus,
    isStale,
    refetch: fetchLatest,
  }
}
