import { replaceEqualDeep } from '@tanstack/react-query'
import { stripMediaTags } from '../adapt-history-messages'
import type { ChatHistoryMessage } from '../chat-message'

interface MergedHistory {
  raw: ChatHistoryMessage[]
  oldestCursor: string | null
  hasMore: boolean
}

/** Merges a fresh newest page with the older pages that are loaded already. */
export function mergeOlderHistory(
  page: ChatHistoryMessage[],
  loaded: readonly ChatHistoryMessage[],
  serverHasMore: boolean,
): MergedHistory {
  const boundary = page[0]?.created_at
  const seen = new Set(page.map(historyMergeKey))
  const older = loaded.filter((message, index) =>
    boundary && message.created_at ? message.created_at < boundary : !seen.has(historyMergeKey(message, index)),
  )
  const raw = [...older, ...page]
  return { raw, oldestCursor: raw[0]?.created_at ?? null, hasMore: older.length > 0 || serverHasMore }
}

/** `index` is the message's position in its own list; it tells apart equal messages with the same timestamp. */
function historyMergeKey(message: ChatHistoryMessage, index: number): string {
  return `${message.created_at ?? ''}#${index}#${message.role}`
}

/**
 * The fresh page with the loaded objects reused wherever a message is unchanged (structural sharing), so that only new
 * messages are adapted and rendered again.
 */
export function reuseUnchangedMessages(
  page: ChatHistoryMessage[],
  loaded: readonly ChatHistoryMessage[],
): ChatHistoryMessage[] {
  const start = page[0]?.created_at ?? ''
  const overlap = loaded.filter((message) => (message.created_at ?? '') >= start)
  const loadedByKey = new Map(overlap.map((message) => [storedMessageKey(message), message]))
  return page.map((message) => {
    const known = loadedByKey.get(storedMessageKey(message))
    return known ? replaceEqualDeep(known, message) : message
  })
}

function storedMessageKey({ created_at, role, tool_call_id }: ChatHistoryMessage): string {
  return `${created_at}#${role}#${tool_call_id}`
}

/** The text without media tags and with single blanks, for comparing messages. */
export function normalizeForDedupe(text: string): string {
  return stripMediaTags(text).replace(/\s+/g, ' ').trim()
}
