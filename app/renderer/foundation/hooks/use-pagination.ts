import { useState } from 'react'
import { useUiStore } from '../session/ui-store'

interface PageState {
  page: number
  pageSize: number
  total: number
  /** At least 1. */
  totalPages: number
}

/**
 * Paginates a list that is loaded completely. The page size is one preference for all lists. For a list that the server
 * paginates use `usePaginatedQuery`.
 */
export function usePagination<Item>(items: Item[]) {
  const pageSize = useUiStore((state) => state.pageSize)
  const storePageSize = useUiStore((state) => state.setPageSize)
  const [selectedPage, setSelectedPage] = useState(1)

  const totalPages = Math.max(1, Math.ceil(items.length / pageSize))
  // The list may have become shorter since the page was selected.
  const page = Math.min(selectedPage, totalPages)
  const pagination: PageState = { page, pageSize, total: items.length, totalPages }

  return {
    pageItems: items.slice((page - 1) * pageSize, page * pageSize),
    pagination,
    setPage: (next: number) => setSelectedPage(Math.min(Math.max(1, next), totalPages)),
    setPageSize(size: number) {
      storePageSize(size)
      setSelectedPage(1)
    },
    resetPage: () => setSelectedPage(1),
  }
}
