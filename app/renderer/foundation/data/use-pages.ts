import { hashKey, keepPreviousData, type QueryKey, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useUiStore } from '@/foundation/session/ui-store'

export interface PageRequest {
  limit: number
  offset: number
}

export interface LoadedPage<Item> {
  items: Item[]
  /** Of all pages. */
  total: number
}

interface PagesOptions<Page> {
  /** The cache key of one page. Another filter makes another key, and the list begins at its first page again. */
  queryKey: (request: PageRequest) => QueryKey
  load: (request: PageRequest) => Promise<Page>
  enabled?: boolean
  staleTime?: number
  /** Milliseconds after which what is on screen is read again, where they depend on it. */
  refetchInterval?: number | ((page: Page | undefined) => number | false)
  /** Else the preference that all lists share. */
  pageSize?: number
}

/**
 * A list that the server pages: `query` is for `DataState`, `paging` for `Pagination`. The rows of the former request
 * stay until those of the latest are there. When a page has vanished, the list goes to the last one with rows.
 */
export function usePages<Page extends LoadedPage<unknown>>(options: PagesOptions<Page>) {
  const { queryKey, load, enabled, staleTime, refetchInterval, pageSize: fixedSize } = options
  const preferredSize = useUiStore((state) => state.pageSize)
  const storePageSize = useUiStore((state) => state.setPageSize)
  const pageSize = fixedSize ?? preferredSize

  const list = hashKey(queryKey({ limit: pageSize, offset: 0 }))
  const [wanted, setWanted] = useState({ list, page: 1 })
  // Forgotten at once, or the list would open there again when its filter comes back.
  if (wanted.list !== list) setWanted({ list, page: 1 })
  const page = wanted.list === list ? wanted.page : 1
  const goTo = (next: number) => setWanted({ list, page: Math.max(1, next) })

  const request = { limit: pageSize, offset: (page - 1) * pageSize }
  const query = useQuery({
    queryKey: queryKey(request),
    queryFn: () => load(request),
    enabled,
    staleTime,
    refetchInterval:
      typeof refetchInterval === 'function' ? ({ state }) => refetchInterval(state.data) : refetchInterval,
    placeholderData: keepPreviousData,
  })
  const total = query.data?.total ?? 0
  const totalPages = Math.max(1, Math.ceil(total / pageSize))

  const isVanished = !query.isPlaceholderData && query.data?.items.length === 0 && total > 0 && page > 1
  if (isVanished) goTo(Math.min(totalPages, page - 1))

  return {
    query,
    paging: {
      page,
      pageSize,
      total,
      totalPages,
      onPageChange: goTo,
      onPageSizeChange: fixedSize ? undefined : storePageSize,
    },
  }
}
