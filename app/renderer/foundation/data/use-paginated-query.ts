import { hashKey, keepPreviousData, type QueryKey, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useUiStore } from '@/foundation/session/ui-store'

export interface PageRequest {
  limit: number
  offset: number
}

export interface LoadedPage<Item> {
  items: Item[]
  /** The number of rows on all pages. */
  total: number
}

interface PaginatedQueryOptions<Page> {
  /** The query key of one page. When it changes, for example with a filter, the list returns to its first page. */
  queryKey: (request: PageRequest) => QueryKey
  queryFn: (request: PageRequest) => Promise<Page>
  enabled?: boolean
  staleTime?: number
  /** In milliseconds. A function can choose the interval by the loaded page. */
  refetchInterval?: number | ((page: Page | undefined) => number | false)
  /** By default, the user's preference, which all lists share. */
  pageSize?: number
}

/**
 * A list with server-side pagination. Pass `query` to `DataState` and `pagination` to `Pagination`. The previous rows
 * stay visible while others are loading. If the current page no longer exists, the last page with rows is shown.
 */
export function usePaginatedQuery<Page extends LoadedPage<unknown>>(options: PaginatedQueryOptions<Page>) {
  const { queryKey, queryFn, enabled, staleTime, refetchInterval, pageSize: fixedSize } = options
  const preferredSize = useUiStore((state) => state.pageSize)
  const storePageSize = useUiStore((state) => state.setPageSize)
  const pageSize = fixedSize ?? preferredSize

  const list = hashKey(queryKey({ limit: pageSize, offset: 0 }))
  const [wanted, setWanted] = useState({ list, page: 1 })
  // Reset at once. Otherwise the old page would open again when the user returns to the previous filter.
  if (wanted.list !== list) setWanted({ list, page: 1 })
  const page = wanted.list === list ? wanted.page : 1
  const goTo = (next: number) => setWanted({ list, page: Math.max(1, next) })

  const request = { limit: pageSize, offset: (page - 1) * pageSize }
  const query = useQuery({
    queryKey: queryKey(request),
    queryFn: () => queryFn(request),
    enabled,
    staleTime,
    refetchInterval:
      typeof refetchInterval === 'function' ? ({ state }) => refetchInterval(state.data) : refetchInterval,
    placeholderData: keepPreviousData,
  })
  const total = query.data?.total ?? 0
  const totalPages = Math.max(1, Math.ceil(total / pageSize))

  const isPastEnd = !query.isPlaceholderData && query.data?.items.length === 0 && total > 0 && page > 1
  if (isPastEnd) goTo(Math.min(totalPages, page - 1))

  return {
    query,
    pagination: {
      page,
      pageSize,
      total,
      totalPages,
      onPageChange: goTo,
      onPageSizeChange: fixedSize ? undefined : storePageSize,
    },
  }
}
