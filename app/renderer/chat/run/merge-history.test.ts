import { expect, it } from 'vitest'
import type { ChatHistoryMessage } from '../chat-message'
import { mergeOlderHistory, reuseUnchangedMessages } from './merge-history'

const at = (time: string): ChatHistoryMessage => ({
  role: 'user',
  content: time,
  created_at: `2026-03-01T${time}:00.000Z`,
})

it.each([
  ['nothing was loaded', ['10:00', '10:05'], [], false, ['10:00', '10:05'], false],
  [
    'older pages are loaded',
    ['10:00', '10:05'],
    ['09:00', '09:30', '10:05'],
    false,
    ['09:00', '09:30', '10:00', '10:05'],
    true,
  ],
  ['the page covers all loaded messages', ['10:00'], ['10:00', '10:01'], true, ['10:00'], true],
])('merges a fresh page when %s', (_case, page, loaded, serverHasMore, expected, hasMore) => {
  const merged = mergeOlderHistory(page.map(at), loaded.map(at), serverHasMore)
  expect(merged.raw.map((message) => message.content)).toEqual(expected)
  expect(merged).toMatchObject({ hasMore, oldestCursor: merged.raw[0]?.created_at })
})

it('reuses the objects of unchanged messages', () => {
  const loaded = [at('09:00'), at('10:00')]
  const page = reuseUnchangedMessages([at('09:00'), { ...at('10:00'), is_error: true }, at('11:00')], loaded)
  expect(page[0]).toBe(loaded[0])
  expect(page).toMatchObject([{}, { is_error: true }, { content: '11:00' }])
})
