import { expect, test } from 'vitest'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import {
  isConnected,
  mergeLatestMessages,
  mergeTranscriptMessages,
  messagesOf,
  type TranscriptPage,
} from './transcript'

const message = (content: string, minute?: number, more: Partial<ChatHistoryMessage> = {}): ChatHistoryMessage => ({
  role: 'user',
  content,
  ...(minute !== undefined && { created_at: new Date(Date.UTC(2025, 2, 3, 8, minute)).toISOString() }),
  ...more,
})
const page = (messages: ChatHistoryMessage[], hasMore = true): TranscriptPage => ({
  messages,
  hasMore,
  before: messages[0]?.created_at,
  conversation: null,
})
const texts = (messages: ChatHistoryMessage[]) => messages.map(({ content }) => content).join(' ')

test('merges messages by time, and keeps the incoming version of duplicates', () => {
  const merged = mergeTranscriptMessages(
    [message('undated'), message('a', 1), message('old', 2, { id: ' 7 ' }), message('a', 1)],
    [message('c', 3), message('new', 2, { id: '7' }), message('late', 2), message('x', 0, { created_at: 'once' })],
  )
  expect(texts(merged)).toBe('undated x a new late c')
})

test('distinguishes messages without an id by their files', () => {
  const photo = (id: string) => message('', 1, { media_refs: [{ id, file_name: 'a.jpg' }] })
  expect(mergeTranscriptMessages([photo('1')], [photo('2'), photo('1')])).toHaveLength(2)
})

test('merges a new page without duplicates, and keeps the cursor for older pages', () => {
  const loaded = { pages: [page([message('c', 3), message('d', 4)]), page([message('a', 1), message('b', 2)])] }
  const merged = mergeLatestMessages(loaded, [
    page([message('b', 2), message('c', 3), message('d', 4), message('e', 5)]),
  ])
  expect(texts(messagesOf(merged))).toBe('a b c d e')
  expect(merged.pages.at(-1)?.before).toBe(loaded.pages[1]?.before)
  // Unchanged pages keep their identity, so that they aren't rendered again.
  expect(mergeLatestMessages(loaded, [page([message('d', 4)])]).pages[1]).toBe(loaded.pages[1])
})

test('removes messages that the server has changed or deleted', () => {
  const loaded = { pages: [page([message('a', 1), message('typo', 2), message('gone', 3)])] }
  const merged = mergeLatestMessages(loaded, [page([message('a', 1), message('mended', 2), message('d', 4)])])
  expect(texts(messagesOf(merged))).toBe('a mended d')
  // The first message of a conversation can be deleted, too.
  const short = mergeLatestMessages(loaded, [page([message('typo', 2), message('gone', 3)], false)])
  expect(texts(messagesOf(short))).toBe('typo gone')
})

test('fills the gap between loaded and new messages with several new pages', () => {
  const loaded = { pages: [page([message('a', 1), message('b', 2)], false)] }
  const newest = page([message('e', 5), message('f', 6)])
  expect(isConnected(newest, loaded)).toBe(false)
  const next = page([message('b', 2), message('c', 3), message('d', 4)])
  expect(isConnected(next, loaded)).toBe(true)
  const merged = mergeLatestMessages(loaded, [newest, next])
  expect(texts(messagesOf(merged))).toBe('a b c d e f')
  expect(merged.pages.at(-1)?.hasMore).toBe(false)
})
