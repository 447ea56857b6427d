import type { UseQueryResult } from '@tanstack/react-query'
import { useEffectEvent, useLayoutEffect, useState } from 'react'

/**
 * What a form over a record begins with: `query` for `DataState`, loading until a reading that started after this
 * component was mounted has come. A save then can't write back what a colleague changed before the form was opened.
 * Mount it anew for each record (`key={id}`), and the form within what it loads:
 *
 *   const query = useFreshRecord(useOrder(id))
 *   <DataState query={query} skeleton={…}>{(order) => <OrderForm order={order} />}</DataState>
 *
 * Once the record was handed over it follows the cache, and never goes back to loading under what somebody types.
 */
export function useFreshRecord<Data>(query: UseQueryResult<Data>) {
  const { data, error, status, fetchStatus, isStale, isEnabled, refetch } = query
  const [reading, setReading] = useState<'running' | 'failed' | 'done'>('running')
  // Somebody else had it read again, after ours.
  if (reading === 'failed' && status === 'success') setReading('done')

  async function read() {
    const former = query.dataUpdatedAt
    let result = await refetch()
    // A change that shows itself ahead stops readings, and leaves the old copy.
    while (result.isSuccess && result.dataUpdatedAt === former) result = await refetch()
    setReading((now) => (now === 'done' || result.isSuccess ? 'done' : 'failed'))
  }
  // A screen that was hidden for a while starts its effects again.
  const begin = useEffectEvent(() => reading === 'running' && read())
  // Ahead of the cache's own effect, which then waits for the same answer.
  useLayoutEffect(() => {
    if (isEnabled) void begin()
  }, [isEnabled])

  return {
    data: reading === 'done' ? data : undefined,
    error: reading === 'running' ? null : error,
    isSuccess: reading === 'done' && status === 'success',
    fetchStatus: reading === 'running' && isEnabled ? ('fetching' as const) : fetchStatus,
    isStale,
    refetch: read,
  }
}
