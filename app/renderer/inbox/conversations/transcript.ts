import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { InboxConversation } from './inbox-conversation'

/** What is loaded of a conversation's messages: pages from the newest to the oldest. */
export interface Transcript {
  pages: TranscriptPage[]
}

export interface TranscriptPage {
  /** The oldest first. */
  messages: ChatHistoryMessage[]
  hasMore: boolean
  /** Where the next older page ends; absent for an empty page. */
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

/** All loaded messages, the oldest first. */
export function messagesOf({ pages }: Transcript): ChatHistoryMessage[] {
  return pages.toReversed().flatMap(({ messages }) => messages)
}

/**
 * Puts pages read just now, the newest first, over what was loaded before. Each message stays once, on the newest page
 * that has it, so that nothing doubles or moves when pages were cut at other places.
 */
export function mergeLatestMessages(loaded: Transcript | undefined, fresh: TranscriptPage[]): Transcript {
  const [newest, ...older] = loaded?.pages ?? []
  const last = fresh.at(-1)
  if (!newest?.messages.length || !last) return { pages: fresh }

  const joined = { ...newest, messages: mergeTranscriptMessages(stillStored(newest.messages, last), last.messages) }
  // With nothing before it, the fresh page begins the conversation: what else was loaded has been taken back.
  const pages = [...fresh.slice(0, -1), ...(last.hasMore ? [joined, ...older] : [last])]
  const [first = last] = pages
  const { conversation, usage } = fresh[0] ?? last
  return withoutRepeats([{ ...first, conversation: conversation ?? newest.conversation, usage }, ...pages.slice(1)])
}

/** Without those that the server has taken back or changed since: within its range the fresh page has everything. */
function stillStored(messages: ChatHistoryMessage[], fresh: TranscriptPage): ChatHistoryMessage[] {
  const start = Date.parse(fresh.before ?? '')
  const keys = new Set(fresh.messages.map(transcriptMessageKey))
  return messages.filter(
    (message) => !(Date.parse(message.created_at ?? '') > start) || keys.has(transcriptMessageKey(message)),
  )
}

/** Whether something of the page is loaded already: otherwise messages are missing between the two. */
export function isConnected(page: TranscriptPage, loaded: Transcript): boolean {
  const known = new Set(loaded.pages[0]?.messages.map(transcriptMessageKey))
  return known.size === 0 || page.messages.some((message) => known.has(transcriptMessageKey(message)))
}

/** What a message is known by across pages and polls. Servers don't give an id to every message. */
export function transcriptMessageKey(message: ChatHistoryMessage): string {
  let key = keys.get(message)
  if (key === undefined) {
    key = makeKey(message)
    keys.set(message, key)
  }
  return key
}

/** With every new message all loaded ones are asked for theirs. */
const keys = new WeakMap<ChatHistoryMessage, string>()

function makeKey(message: ChatHistoryMessage): string {
  const id = message.id?.trim()
  if (id) return `id:${id}`
  const media = (message.media_refs ?? []).map(({ id, file_name }) => [id?.trim(), file_name?.trim()].join('\u001e'))
  const { role, created_at, visibility, content } = message
  return ['fallback', role, created_at, visibility, content, media.sort().join('\u001d')].join('\u001f')
}

/** One list in the order of time, in which the incoming version of a message wins. Undated ones come first. */
export function mergeTranscriptMessages(
  existing: readonly ChatHistoryMessage[],
  incoming: readonly ChatHistoryMessage[],
): ChatHistoryMessage[] {
  const merged = new Map<string, ChatHistoryMessage>()
  for (const message of existing) {
    const key = transcriptMessageKey(message)
    if (!merged.has(key)) merged.set(key, message)
  }
  // A known key keeps its place in the map.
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
