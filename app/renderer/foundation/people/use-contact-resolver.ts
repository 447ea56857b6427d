import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '../cache/query-keys'
import { useHttp } from '../connection/use-ws'
import type { Contact, ContactMap } from './contact'

/** Looks up who is behind these ids, all in one request. */
export function useContactResolver(ids: (string | null | undefined)[]) {
  const http = useHttp()
  const wanted = [...new Set(ids.filter((id): id is string => !!id))]
  const query = useQuery({
    queryKey: queryKeys.contacts.resolve(wanted),
    queryFn: async () => {
      const answer = await http.get<{ contacts?: ContactMap }>('/v1/contacts/resolve', { ids: wanted.join(',') })
      return answer.contacts ?? NO_CONTACTS
    },
    enabled: wanted.length > 0,
    staleTime: 5 * 60_000,
  })
  const contactMap = query.data ?? NO_CONTACTS

  return {
    contactMap,
    /** Null while loading, after a failure, and for somebody unknown. */
    resolve: (id: string): Contact | null => (Object.hasOwn(contactMap, id) ? (contactMap[id] ?? null) : null),
    loading: query.isLoading,
  }
}

const NO_CONTACTS: ContactMap = {}
