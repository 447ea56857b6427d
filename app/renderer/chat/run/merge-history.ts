import { replaceEqualDeep } from '@tanstack/react-query'
import { stripMediaTags } from '../adapt-history-messages'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'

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
 * Keeps what the user has just sent on screen while the server doesn't list it yet. It counts as listed once the
 * history has a new message with its text; of equal texts as many stay as the history is short of.
 */
export function reattachOptimisticMessages(next: ChatMessage[], previous: readonly ChatMessage[]): ChatMessage[] {
  const sent = previous.filter(isSentFromHere)
  if (!sent.length) return next
  const alreadyListed = new Set(previous.filter((message) => !isSentFromHere(message)).map(identityOf))
  const listed = new Map<string, number>()
  for (const message of next) {
    if (message.role !== 'user' || alreadyListed.has(identityOf(message))) continue
    const text = normalizeForDedupe(message.content)
    listed.set(text, (listed.get(text) ?? 0) + 1)
  }
  const kept = sent.filter((message) => {
    const typed = normalizeForDedupe(message.clientContent ?? '')
    // Files sent without a text are stored without one, while `content` names them.
    const candidates = typed ? [typed] : [normalizeForDedupe(message.content), '']
    const text = candidates.find((candidate) => listed.get(candidate))
    if (text === undefined) return true
    listed.set(text, (listed.get(text) ?? 0) - 1)
    return false
  })
  return kept.length ? [...next, ...kept] : next
}

function isSentFromHere(message: ChatMessage): boolean {
  return message.role === 'user' && !!(message.isOptimistic || message.clientMessageId)
}

/**
 * A failed run is the last thing that happened, and not every server writes it into the history. Its notice stays until
 * something follows; without it the question would just stand there.
 */
export function keepFailure(next: ChatMessage[], previous: readonly ChatMessage[]): ChatMessage[] {
  const failure = previous.at(-1)
  return failure?.errorDetails && !isAnswered(next) ? [...next, failure] : next
}

/** A last word of the agent has no tool calls with it: those announce that it goes on. */
export function isAnswered(messages: readonly ChatMessage[]): boolean {
  const last = messages.findLast((message) => !message.isNotification)
  return last?.role === 'assistant' && last.content !== '' && !last.toolDetails?.length
}

export function normalizeForDedupe(text: string): string {
  return stripMediaTags(text).replace(/\s+/g, ' ').trim()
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

function identityOf({ timestamp, role, toolDetails, clientMessageId }: ChatMessage): string {
  return `${timestamp}#${role}#${toolDetails?.[0]?.toolCallId ?? ''}#${clientMessageId ?? ''}`
}
