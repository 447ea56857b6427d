import { replaceEqualDeep } from '@tanstack/react-query'
import { stripMediaTags } from '../adapt-history-messages'
import type { ChatHistoryMessage } from '../chat-message'

export interface MergedHistory {
  raw: ChatHistoryMessage[]
  oldestCursor: string | null
  hasMore: boolean
}

/** Puts a fresh newest page after the older pages that are loaded already. */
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

/** `index` is the message's place in its own list, so that equal messages of one moment stay apart. */
export function historyMergeKey(message: ChatHistoryMessage, index: number): string {
  return `${message.created_at ?? ''}#${index}#${message.role}`
}

/**
 * A fresh page with the former objects wherever a message says the same. What was made of them stays valid then, and
 * only what is new is worked out and drawn.
 */
export function keepKnownMessages(
  page: ChatHistoryMessage[],
  loaded: readonly ChatHistoryMessage[],
): ChatHistoryMessage[] {
  const start = page[0]?.created_at ?? ''
  const overlap = loaded.filter((message) => (message.created_at ?? '') >= start)
  const former = new Map(overlap.map((message) => [storedIdentityOf(message), message]))
  return page.map((message) => {
    const known = former.get(storedIdentityOf(message))
    return known ? replaceEqualDeep(known, message) : message
  })
}

function storedIdentityOf({ created_at, role, tool_call_id }: ChatHistoryMessage): string {
  return `${created_at}#${role}#${tool_call_id}`
}

/** What a text says, whatever its tags and blanks. */
export function normalizeForDedupe(text: string): string {
  return stripMediaTags(text).replace(/\s+/g, ' ').trim()
}
