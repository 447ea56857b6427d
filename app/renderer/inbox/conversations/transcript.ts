import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { InboxConversation } from './inbox-conversation'

/** The loaded messages of a conversation, in pages from the newest to the oldest. */
export interface Transcript {
  pages: TranscriptPage[]
}

export interface TranscriptPage {
  /** Oldest first. */
  messages: ChatHistoryMessage[]
  hasMore: boolean
  /** The cursor for the next older page: `created_at` of the first message. */
  before?: string
  conversation: InboxConversation | null
  usage?: ConversationUsage
}

/** How much of the model's context the conversation fills. */
export interface ConversationUsage {
  context_tokens?: number
  context_window?: number
  total_tokens?: number
}

/** All loaded messages, oldest first. */
export function messagesOf({ pages }: Transcript): ChatHistoryMessage[] {
  return pages.toReversed().flatMap(({ messages }) => messages)
}

/**
 * Merges newly fetched pages, newest first, into the loaded ones. Page boundaries shift between requests, so each
 * message is kept only on the newest page that contains it. Otherwise it would appear twice.
 */
export function mergeLatestMessages(loaded: Transcript | undefined, fresh: TranscriptPage[]): Transcript {
  const [newest, ...older] = loaded?.pages ?? []
  const last = fresh.at(-1)
  if (!newest?.messages.length || !last) return { pages: fresh }

  const joined = { ...newest, messages: mergeTranscriptMessages(stillStored(newest.messages, last), last.messages) }
  // Without older messages on the server, everything loaded before the last new page has been deleted.
  const pages = [...fresh.slice(0, -1), ...(last.hasMore ? [joined, ...older] : [last])]
  const [first = last] = pages
  const { conversation, usage } = fresh[0] ?? last
  return withoutRepeats([{ ...first, conversation: conversation ?? newest.conversation, usage }, ...pages.slice(1)])
}

/** Drops loaded messages that the server has since changed or deleted: the new page is complete for its time range. */
function stillStored(messages: ChatHistoryMessage[], fresh: TranscriptPage): ChatHistoryMessage[] {
  const start = Date.parse(fresh.before ?? '')
  const keys = new Set(fresh.messages.map(transcriptMessageKey))
  return messages.filter(
    (message) => !(Date.parse(message.created_at ?? '') > start) || keys.has(transcriptMessageKey(message)),
  )
}

/** Whether the page overlaps the newest loaded page. Otherwise messages between the two are missing. */
export function isConnected(page: TranscriptPage, loaded: Transcript): boolean {
  const known = new Set(loaded.pages[0]?.messages.map(transcriptMessageKey))
  return known.size === 0 || page.messages.some((message) => known.has(transcriptMessageKey(message)))
}

/** Identifies a message across pages and refetches, by its content if the server sends no id. */
export function transcriptMessageKey(message: ChatHistoryMessage): string {
  let key = keys.get(message)
  if (key === undefined) {
    key = makeKey(message)
    keys.set(message, key)
  }
  return key
}

/** Every refetch needs the keys of all loaded messages. */
const keys = new WeakMap<ChatHistoryMessage, string>()

function makeKey(message: ChatHistoryMessage): string {
  const id = message.id?.trim()
  if (id) return `id:${id}`
  const media = (message.media_refs ?? []).map(({ id, file_name }) => [id?.trim(), file_name?.trim()].join('\u001e'))
  const { role, created_at, visibility, content } = message
  return ['fallback', role, created_at, visibility, content, media.sort().join('\u001d')].join('\u001f')
}

/** Merges two lists by time, undated messages first. The incoming version of a message replaces the existing one. */
export function mergeTranscriptMessages(
  existing: readonly ChatHistoryMessage[],
  incoming: readonly ChatHistoryMessage[],
): ChatHistoryMessage[] {
  const merged = new Map<string, ChatHistoryMessage>()
  for (const message of existing) {
    const key = transcriptMessageKey(message)
    if (!merged.has(key)) merged.set(key, message)
  }
  // `set` keeps the position of an existing key, so messages of the same time keep their order.
  for (const message of incoming) merged.set(transcriptMessageKey(message), message)
  return [...merged.values()]
    .map((message) => ({ message, time: Date.parse(message.created_at ?? '') || Number.NEGATIVE_INFINITY }))
    .sort((a, b) => (a.time === b.time ? 0 : a.time - b.time))
    .map(({ message }) => message)
}

function withoutRepeats(pages: TranscriptPage[]): Transcript {
  const shown = new Set<string>()
  return {
    pages: pages.map((page) => {
      const messages = page.messages.filter((message) => !shown.has(transcriptMessageKey(message)))
      for (const message of messages) shown.add(transcriptMessageKey(message))
      return messages.length === page.messages.length ? page : { ...page, messages }
    }),
  }
}
