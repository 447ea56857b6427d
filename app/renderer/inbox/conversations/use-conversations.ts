import { queryKeys } from '@/foundation/cache/query-keys'
import type { HttpClient } from '@/foundation/connection/http-client'
import { useHttp } from '@/foundation/connection/use-http'
import { type LoadedPage, type PageRequest, usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import { CONVERSATIONS_PATH } from './conversations-path'
import { type HandlingMode, type InboxConversation, normalizeInboxConversation } from './inbox-conversation'

/** Filters that the server applies to the list. */
export interface InboxListFilter {
  search?: string
  channelInstanceId?: string
  channelType?: string
  peerKind?: 'group'
  status?: string
  handlingMode?: HandlingMode
  awaitingReply?: boolean
  unreadOnly?: boolean
  assignee?: 'me'
}

export interface ConversationList extends LoadedPage<InboxConversation> {
  /** The number of unread conversations, regardless of the filter. */
  unreadTotal: number
}

/** The workspace's conversations with customers, latest message first. */
export function useConversations(filter: InboxListFilter) {
  const http = useHttp()
  return usePaginatedQuery({
    queryKey: (request) => [...queryKeys.customerInbox.conversationLists, { ...filter, ...request }],
    queryFn: (request) => loadConversations(http, filter, request),
    pageSize: 30,
    staleTime: 15_000,
    refetchInterval: 30_000,
  })
}

async function loadConversations(http: HttpClient, filter: InboxListFilter, request: PageRequest) {
  const response = await http.get<
    { conversations?: Record<string, unknown>[] | null; total?: number; unread_total?: number } | undefined
  >(CONVERSATIONS_PATH, buildInboxListParams(filter, request))
  const items = (response?.conversations ?? []).map(normalizeInboxConversation)
  return { items, total: response?.total ?? items.length, unreadTotal: response?.unread_total ?? 0 } as ConversationList
}

export function buildInboxListParams(filter: InboxListFilter, { limit, offset }: PageRequest) {
  return {
    // Strings, because the HTTP client omits the number 0.
    limit: String(limit),
    offset: String(offset),
    search: filter.search,
    channel_instance_id: filter.channelInstanceId,
    channel_type: filter.channelType,
    peer_kind: filter.peerKind,
    status: filter.status,
    handling_mode: filter.handlingMode,
    awaiting_reply: filter.awaitingReply && '1',
    unread_only: filter.unreadOnly && '1',
    assignee: filter.assignee,
  }
}
