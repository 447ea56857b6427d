import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { CONVERSATIONS_PATH } from './conversations-path'
import { normalizeInboxConversation } from './inbox-conversation'
import {
  type ConversationUsage,
  isConnected,
  mergeLatestMessages,
  type Transcript,
  type TranscriptPage,
} from './transcript'

/** The messages of one conversation. A refetch usually loads only the newest page, however many are loaded. */
export function useTranscript(conversationId: string) {
  return useQuery(transcriptQuery(useHttp(), conversationId))
}

/** The conversation and its context usage from the newest page, for components that don't show the messages. */
export function useTranscriptHead(conversationId: string) {
  return useQuery({
    ...transcriptQuery(useHttp(), conversationId),
    // `useTranscript` already polls the same query while the messages are shown.
    refetchInterval: false,
    select: ({ pages: [newest] }: Transcript) => ({ conversation: newest?.conversation, usage: newest?.usage }),
  })
}

/** Fetches the messages before the conversation is opened. */
export function usePreloadTranscript() {
  const http = useHttp()
  const cache = useQueryClient()
  return (conversationId: string) => void cache.prefetchQuery(transcriptQuery(http, conversationId))
}

/** Refetches the messages. Resolves with undefined if that fails. */
export async function refetchTranscript(cache: QueryClient, http: HttpClient, conversationId: string) {
  return cache.fetchQuery({ ...transcriptQuery(http, conversationId), staleTime: 0 }).catch(() => undefined)
}

/** Loads the next older page. If that fails, the loaded messages stay. */
export function useOlderMessages(conversationId: string) {
  const http = useHttp()
  const cache = useQueryClient()
  const [isLoading, setLoading] = useState(false)
  const [hasFailed, setFailed] = useState(false)
  const { queryKey } = transcriptQuery(http, conversationId)

  async function load() {
    const oldest = cache.getQueryData<Transcript>(queryKey)?.pages.at(-1)
    if (isLoading || !oldest?.hasMore || !oldest.before) return
    setLoading(true)
    try {
      const page = await loadPage(http, conversationId, oldest.before)
      cache.setQueryData<Transcript>(queryKey, (loaded) =>
        loaded && loaded.pages.at(-1)?.before === oldest.before ? { pages: [...loaded.pages, page] } : loaded,
      )
      setFailed(false)
    } catch (failure) {
      console.error('Older messages could not be loaded:', failure)
      setFailed(true)
    } finally {
      setLoading(false)
    }
  }
  return { isLoading, hasFailed, load }
}

function transcriptQuery(http: HttpClient, conversationId: string) {
  const queryKey = queryKeys.customerInbox.messages(conversationId)
  return queryOptions({
    queryKey,
    queryFn: ({ client }) => readNewest(http, conversationId, () => loadedTranscript(client, conversationId)),
    enabled: conversationId !== '',
    staleTime: 15_000,
    refetchInterval: 15_000,
  })
}

function loadedTranscript(client: QueryClient, conversationId: string): Transcript | undefined {
  return client.getQueryData(queryKeys.customerInbox.messages(conversationId))
}

/** If this many new pages don't reach the loaded messages, the loaded ones are dropped instead of filling the gap. */
const MAX_PAGES_AT_ONCE = 5

async function readNewest(http: HttpClient, id: string, loaded: () => Transcript | undefined): Promise<Transcript> {
  const pages: TranscriptPage[] = []
  for (let before: string | undefined; pages.length < MAX_PAGES_AT_ONCE; before = pages.at(-1)?.before) {
    const page = await loadPage(http, id, before)
    pages.push(page)
    // Read after the request, since an older page may have been loaded in the meantime.
    const known = loaded()
    if (!known || isConnected(page, known)) return mergeLatestMessages(known, pages)
    if (!page.hasMore) break
  }
  return { pages }
}

async function loadPage(http: HttpClient, conversationId: string, before?: string): Promise<TranscriptPage> {
  const response = await http.get<
    | {
        messages?: ChatHistoryMessage[] | null
        has_more?: boolean
        conversation?: Record<string, unknown> | null
        usage?: ConversationUsage
      }
    | undefined
  >(`${CONVERSATIONS_PATH}/${pathSegment(conversationId)}/messages`, { limit: '40', before })
  const messages = response?.messages ?? []
  return {
    messages,
    hasMore: response?.has_more ?? false,
    before: messages[0]?.created_at,
    conversation: response?.conversation ? normalizeInboxConversation(response.conversation) : null,
    usage: response?.usage,
  }
}
