import { describe, expect, it } from 'vitest'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'
import { keepKnownMessages, mergeOlderHistory, reattachOptimisticMessages } from './merge-history'

const at = (time: string): ChatHistoryMessage => ({
  role: 'user',
  content: time,
  created_at: `2026-03-01T${time}:00.000Z`,
})

it.each([
  ['nothing was loaded', ['10:00', '10:05'], [], false, ['10:00', '10:05'], false],
  [
    'older pages stay',
    ['10:00', '10:05'],
    ['09:00', '09:30', '10:05'],
    false,
    ['09:00', '09:30', '10:00', '10:05'],
    true,
  ],
  ['the page covers all', ['10:00'], ['10:00', '10:01'], true, ['10:00'], true],
])('merges a fresh page when %s', (_case, page, loaded, serverHasMore, expected, hasMore) => {
  const merged = mergeOlderHistory(page.map(at), loaded.map(at), serverHasMore)
  expect(merged.raw.map((message) => message.content)).toEqual(expected)
  expect(merged).toMatchObject({ hasMore, oldestCursor: merged.raw[0]?.created_at })
})

describe('what was just sent', () => {
  let time = 0
  const stored = (content: string, role = 'user'): ChatMessage => ({ role, content, timestamp: ++time })
  const sent = (clientContent: string, content = clientContent): ChatMessage => ({
    ...stored(content),
    clientContent,
    clientMessageId: `id-${time}`,
    isOptimistic: true,
  })
  const old = stored('ok')

  it.each<[string, ChatMessage[], ChatMessage[], number]>([
    ['is not listed yet', [], [sent('hello')], 1],
    ['is listed', [stored('  hello\n')], [sent('hello')], 0],
    ['was sent twice and is listed once', [stored('hello')], [sent('hello'), sent('hello')], 1],
    ['has names of files before it', [stored('hello')], [sent('hello', '[a.png]\nhello')], 0],
    ['was only a file, which is stored without a text', [stored('')], [sent('', '[a.png]')], 0],
    ['has no text at all', [], [sent('')], 1],
    ['says the same as an older message', [old], [old, sent('ok')], 1],
    ['says the same as an older message and is listed', [old, stored('ok')], [old, sent('ok')], 0],
    ['says what the agent said', [stored('hello', 'assistant')], [sent('hello')], 1],
  ])('stays as often as it should when it %s', (_case, next, previous, kept) => {
    const shown = reattachOptimisticMessages(next, previous)
    expect(shown.slice(0, next.length)).toEqual(next)
    expect(shown.slice(next.length).every((message) => message.isOptimistic)).toBe(true)
    expect(shown.length - next.length).toBe(kept)
  })
})

it('keeps the objects of messages that say the same', () => {
  const loaded = [at('09:00'), at('10:00')]
  const page = keepKnownMessages([at('09:00'), { ...at('10:00'), is_error: true }, at('11:00')], loaded)
  expect(page[0]).toBe(loaded[0])
  expect(page).toMatchObject([{}, { is_error: true }, { content: '11:00' }])
})
