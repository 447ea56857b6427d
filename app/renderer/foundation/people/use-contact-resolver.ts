import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { queryKeys } from '../cache/query-keys'
import { useHttp } from '../connection/use-http'
import type { Contact, ContactMap } from './contact'

/** Looks up the contacts for user or sender ids. All ids share one request, unless there are more than 150. */
export function useContactResolver(ids: (string | null | undefined)[]) {
  const http = useHttp()
  const wanted = [...new Set(ids.filter((id): id is string => !!id))]
  const query = useQuery({
    queryKey: [...queryKeys.contacts.all, 'resolve', wanted.toSorted().join()],
    queryFn: async () => {
      const responses = await Promise.all(
        toChunks(wanted).map((part) =>
          http.get<{ contacts?: ContactMap }>('/v1/contacts/resolve', { ids: part.join(',') }),
        ),
      )
      return responses.reduce<ContactMap>((known, { contacts }) => Object.assign(known, contacts), {})
    },
    enabled: wanted.length > 0,
    staleTime: 5 * 60_000,
    // Known names stay on screen while those of additional rows are loaded.
    placeholderData: keepPreviousData,
  })
  const contactMap = query.data ?? NO_CONTACTS

  return {
    contactMap,
    /** Null while loading, after an error and for an unknown id. */
    resolve: (id: string): Contact | null => (Object.hasOwn(contactMap, id) ? (contactMap[id] ?? null) : null),
    loading: query.isLoading || query.isPlaceholderData,
  }
}

const NO_CONTACTS: ContactMap = {}

/** Servers reject URLs that are longer than about 8,000 characters. */
const MAX_IDS_PER_REQUEST = 150

function toChunks(ids: string[]): string[][] {
  const starts = ids.flatMap((_, index) => (index % MAX_IDS_PER_REQUEST === 0 ? [index] : []))
  return starts.map((start) => ids.slice(start, start + MAX_IDS_PER_REQUEST))
}
