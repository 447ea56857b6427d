import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { queryKeys } from '../cache/query-keys'
import { useHttp } from '../connection/use-http'
import type { Contact, ContactMap } from './contact'

/** Looks up who is behind these ids, in one request unless there are hundreds. */
export function useContactResolver(ids: (string | null | undefined)[]) {
  const http = useHttp()
  const wanted = [...new Set(ids.filter((id): id is string => !!id))]
  const query = useQuery({
    queryKey: [...queryKeys.contacts.all, 'resolve', wanted.toSorted().join()],
    queryFn: async () => {
      const answers = await Promise.all(
        inParts(wanted).map((part) =>
          http.get<{ contacts?: ContactMap }>('/v1/contacts/resolve', { ids: part.join(',') }),
        ),
      )
      return answers.reduce<ContactMap>((known, { contacts }) => Object.assign(known, contacts), {})
    },
    enabled: wanted.length > 0,
    staleTime: 5 * 60_000,
    // Names on screen stay names while those of further rows are looked up.
    placeholderData: keepPreviousData,
  })
  const contactMap = query.data ?? NO_CONTACTS

  return {
    contactMap,
    /** Null while loading, after a failure, and for somebody unknown. */
    resolve: (id: string): Contact | null => (Object.hasOwn(contactMap, id) ? (contactMap[id] ?? null) : null),
    loading: query.isLoading || query.isPlaceholderData,
  }
}

const NO_CONTACTS: ContactMap = {}

/** Servers refuse an address beyond some 8,000 characters. */
const MOST_AT_ONCE = 150

function inParts(ids: string[]): string[][] {
  const starts = ids.flatMap((_, place) => (place % MOST_AT_ONCE === 0 ? [place] : []))
  return starts.map((start) => ids.slice(start, start + MOST_AT_ONCE))
}
