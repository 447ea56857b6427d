import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { queryKeys } from '../cache/query-keys'
import { useHttp } from '../connection/use-http'
import { useDebounce } from '../hooks/use-debounce'

/** A search result: a contact who wrote on a channel, or a user of the workspace. */
export interface FoundUser {
  id: string
  uuid?: string
  username?: string
  display_name?: string
  role?: string
  source: 'contact' | 'tenant_user'
  channel_type?: string
  merged_tenant_user_id?: string
}

interface UserPickerOption {
  value: string
  label: string
}

/** The value of an option: the id that conversations use, or for workspace users the UUID of their account. */
export type UserPickerValueMode = 'id' | 'uuid'

const NO_USERS: FoundUser[] = []

/** The maximum number of search results. */
export const MAX_RESULTS = 30

/** Searches people by name once typing pauses. The previous results stay until the new ones have arrived. */
export function useUserPicker(
  text: string,
  peerKind?: string,
  source?: FoundUser['source'],
  valueMode: UserPickerValueMode = 'id',
) {
  const http = useHttp()
  const q = useDebounce(text, 150)
  const search = { limit: String(MAX_RESULTS), q, peer_kind: peerKind, source }
  const query = useQuery({
    queryKey: [...queryKeys.users.all, search],
    queryFn: () => http.get<{ results?: FoundUser[] | null }>('/v1/users/search', search),
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  })
  const results = query.data?.results ?? NO_USERS

  return {
    results,
    options: results.map((user) => optionOf(user, valueMode)),
    loading: query.isLoading,
    /** The results belong to a previous search text. */
    isOld: q !== text || query.isPlaceholderData,
  }
}

function optionOf(user: FoundUser, valueMode: UserPickerValueMode): UserPickerOption {
  const label = [
    user.display_name,
    user.username && `@${user.username}`,
    `(${user.id})`,
    user.source === 'tenant_user' ? '[tenant]' : user.channel_type && `[${user.channel_type}]`,
    user.merged_tenant_user_id && `→ ${user.merged_tenant_user_id}`,
  ]
  return {
    value: (valueMode === 'uuid' && user.source === 'tenant_user' && user.uuid) || user.id,
    label: label.filter(Boolean).join(' '),
  }
}
