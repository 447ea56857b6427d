import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'
import { CHAT_HISTORY_PAGE_SIZE } from './chat-store'

export interface HistoryPage {
  messages?: ChatHistoryMessage[] | null
  hasMore?: boolean
}

/**
 * Loads the newest page of the history, and more pages until they overlap with the `known` messages. Otherwise these
 * would be discarded, even if the user is reading them. `maxPages` limits this: after a long absence, the newest
 * messages must appear quickly.
 *
 * While an optimistic message is unconfirmed, up to 100 pages are loaded to find it. Otherwise it would appear below its
 * answer, or be sent and paid for again.
 */
export async function loadNewestHistory(
  ws: GatewayClient,
  conversation: { agentId: string; sessionKey: string },
  known: readonly ChatMessage[],
  maxPages = 5,
): Promise<HistoryPage> {
  const end = endOf(known)
  const limit = known.some(({ isOptimistic }) => isOptimistic) ? 100 : maxPages
  const messages: ChatHistoryMessage[] = []
  for (let pages = 1; ; pages++) {
    const page = await ws.call<HistoryPage>('chat.history', {
      ...conversation,
      limit: CHAT_HISTORY_PAGE_SIZE,
      ...(messages[0] && { beforeCreatedAt: messages[0].created_at }),
    })
    messages.unshift(...(page.messages ?? []))
    const start = Date.parse(messages[0]?.created_at ?? '')
    const isReached = !page.hasMore || !page.messages?.length || !(start >= end)
    if (isReached || pages === limit) return { ...page, messages }
  }
}

/** When the newest known message was stored. If none is stored yet, the conversation began with the first one. */
function endOf(messages: readonly ChatMessage[]): number {
  const stored = messages.findLast(({ created_at }) => created_at)?.created_at
  return stored ? Date.parse(stored) : (messages[0]?.timestamp ?? Number.POSITIVE_INFINITY) - CLOCKS_DIFFER
}

const CLOCKS_DIFFER = 60_000
