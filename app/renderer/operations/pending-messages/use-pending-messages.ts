import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'

/** Messages in a group chat that an agent will only read in its next turn. */
export interface PendingMessageGroup {
  channel_name: string
  /** Identifies the conversation on its channel. For a forum topic, it contains ":topic:". */
  history_key: string
  group_title?: string
  message_count: number
  /** A summary has replaced the older messages. */
  has_summary: boolean
  last_activity: string
}

export interface PendingMessage {
  id: string
  sender: string
  body: string
  created_at: string
  is_summary: boolean
}

const KEY = ['pending-messages']
const GROUPS_KEY = [...KEY, 'groups']

export function isSameGroup(one: PendingMessageGroup, other: PendingMessageGroup): boolean {
  return one.channel_name === other.channel_name && one.history_key === other.history_key
}

export function usePendingMessages({ refetchInterval }: { refetchInterval: number | false }) {
  const http = useHttp()
  return useQuery({
    queryKey: GROUPS_KEY,
    queryFn: async () => {
      const response = await http.get<{ groups?: PendingMessageGroup[] | null }>('/v1/pending-messages')
      return normalizeRows(response?.groups, { channel_name: '', history_key: '', message_count: 0 })
    },
    staleTime: 0,
    refetchInterval,
  })
}

export function useMessagesOf({ channel_name: channel, history_key: key }: PendingMessageGroup) {
  const http = useHttp()
  return useQuery({
    queryKey: [...KEY, 'messages', channel, key],
    queryFn: async () =>
      (await http.get<{ messages?: PendingMessage[] | null }>('/v1/pending-messages/messages', { channel, key }))
        ?.messages ?? [],
    staleTime: 0,
  })
}

/** Asks the server to replace a group's messages by a summary. The server finishes this after its response. */
export function useCompactGroup() {
  const { t } = useTexts('pending-messages')
  return useAppMutation({
    mutationKey: ['compact-group'],
    mutationFn: async ({ channel_name, history_key }: PendingMessageGroup, { http }) => {
      const response = await http.post<{ method?: string }>('/v1/pending-messages/compact', {
        channel_name,
        history_key,
      })
      const isDeleted = response?.method === 'deleted'
      if (!isDeleted) toast.info(t('toast.compacting'), t('toast.compactingDescription'))
      return { isDeleted }
    },
    invalidatesWhenLost: [KEY],
    successToast: ({ isDeleted }) => (isDeleted ? [t('toast.compacted'), t('toast.compactedDescription')] : undefined),
    errorToast: ({ message }) => [t('toast.failedCompact'), message],
  })
}

export function useClearGroup() {
  const cache = useQueryClient()
  const { t } = useTexts('pending-messages')
  return useAppMutation({
    mutationFn: ({ channel_name, history_key }: PendingMessageGroup, { http }) => {
      const query = new URLSearchParams({ channel: channel_name, key: history_key })
      return http.delete(`/v1/pending-messages?${query}`)
    },
    invalidates: [KEY],
    successToast: t('toast.cleared'),
    errorToast: ({ message }) => {
      // The request may have failed because the group no longer exists.
      void cache.invalidateQueries({ queryKey: GROUPS_KEY })
      return [t('toast.failedClear'), message]
    },
  })
}
