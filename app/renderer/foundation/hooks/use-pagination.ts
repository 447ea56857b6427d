import { useState } from 'react'
import { useUiStore } from '../session/ui-store'

interface PageState {
  page: number
  pageSize: number
  total: number
  /** At least 1. */
  totalPages: number
}

/** Pages of a list that is here as a whole. The page size is one preference for every list. */
export function usePagination<Item>(items: Item[]) {
  const pageSize = useUiStore((state) => state.pageSize)
  const storePageSize = useUiStore((state) => state.setPageSize)
  const [wanted, setWanted] = useState(1)

  const totalPages = Math.max(1, Math.ceil(items.length / pageSize))
  // The list may have become shorter than the page that was open.
  const page = Math.min(wanted, totalPages)
  const pagination: PageState = { page, pageSize, total: items.length, totalPages }

  return {
    pageItems: items.slice((page - 1) * pageSize, page * pageSize),
    pagination,
    setPage: (next: number) => setWanted(Math.min(Math.max(1, next), totalPages)),
    setPageSize(size: number) {
      storePageSize(size)
      setWanted(1)
    },
    resetPage: () => setWanted(1),
  }
}
