import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import type { Contact } from '@/foundation/people/contact'
import { useTexts } from '@/foundation/texts/use-texts'

/** The channel types that collect contacts, in the order of the filter. */
export const CONTACT_CHANNEL_TYPES = [
  'telegram',
  'discord',
  'slack',
  'zalo_oa',
  'zalo_bot',
  'zalo_personal',
  'feishu',
  'facebook',
  'instagram',
] as const

/** An empty string means no filter. */
export interface ContactFilter {
  search: string
  channel_type: (typeof CONTACT_CHANNEL_TYPES)[number] | ''
  contact_type: NonNullable<Contact['contact_type']> | ''
}

export type MergeContactsRequest = { contact_ids: string[] } & (
  | { tenant_user_id: string }
  | { create_user: { user_id: string; display_name?: string } }
)

export function useContacts(filter: ContactFilter) {
  const http = useHttp()
  return usePaginatedQuery({
    queryKey: (request) => [...queryKeys.contacts.all, { ...filter, ...request }],
    queryFn: async ({ limit, offset }) => {
      const query = { ...filter, limit: String(limit), offset: String(offset) }
      const response = await http.get<{ contacts?: Contact[] | null; total?: number } | undefined>(
        '/v1/contacts',
        query,
      )
      return { items: normalizeRows(response?.contacts, { id: '' }), total: response?.total ?? 0 }
    },
    staleTime: 60_000,
  })
}

export function useMergeContacts() {
  const { t } = useTexts('contacts')
  return useAppMutation({
    mutationFn: (request: MergeContactsRequest, { http }) => http.post('/v1/contacts/merge', request),
    // `contacts.all` also covers the contact names that other screens show.
    invalidates: [queryKeys.contacts.all, queryKeys.users.all],
    successToast: [t('merge.title'), t('merge.success')],
    errorToast: (failure) => [t('merge.title'), getErrorMessage(failure) || t('merge.failed')],
  })
}

/** Separates contacts from the user that they were merged into. */
export function useUnmergeContacts() {
  const { t } = useTexts('contacts')
  return useAppMutation({
    mutationFn: (contactIds: string[], { http }) => http.post('/v1/contacts/unmerge', { contact_ids: contactIds }),
    invalidates: [queryKeys.contacts.all, queryKeys.users.all],
    successToast: [t('merge.title'), t('merge.unmerged')],
    errorToast: (failure) => [t('merge.title'), getErrorMessage(failure) || t('merge.unmergeFailed')],
  })
}
