import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import type { FileEntry } from '@/foundation/files/file-tree'
import { useDebounce } from '@/foundation/hooks/use-debounce'

interface StorageSearchResponse {
  results?: Pick<FileEntry, 'name' | 'path' | 'isDir' | 'size'>[] | null
  scanned?: number
  /** There are more results than these. */
  truncated?: boolean
  /** Some files and folders couldn't be searched. */
  incomplete?: boolean
}

export type StorageSearch = ReturnType<typeof useStorageSearch>

/** Searches files and folders by name when the user pauses typing. A new search aborts the previous one. */
export function useStorageSearch(text: string) {
  const http = useHttp()
  const debouncedText = useDebounce(text.trim(), 300)
  // Clearing the field ends the search immediately.
  const query = text.trim() && debouncedText
  const isLongEnough = [...query].length >= 2
  const search = useQuery({
    queryKey: ['storage-search', query],
    queryFn: ({ signal }) => http.post<StorageSearchResponse>('/v1/storage/search', { query }, { signal }),
    enabled: isLongEnough,
    gcTime: 0,
  })
  return { ...search, isLongEnough }
}
