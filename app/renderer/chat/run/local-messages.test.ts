import { describe, expect, it } from 'vitest'
import type { ChatMessage } from '../chat-message'
import { reattachOptimisticMessages } from './local-messages'

describe('an optimistic message', () => {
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
    ['begins with the names of its files', [stored('hello')], [sent('hello', '[a.png]\nhello')], 0],
    ['was only a file, which is stored without a text', [stored('')], [sent('', '[a.png]')], 0],
    ['has no text at all', [], [sent('')], 1],
    ['has the same text as an older message', [old], [old, sent('ok')], 1],
    ['has the same text as an older message and is listed', [old, stored('ok')], [old, sent('ok')], 0],
    ['has the same text as an answer of the agent', [stored('hello', 'assistant')], [sent('hello')], 1],
  ])('is kept only while the history lacks it: it %s', (_case, next, previous, kept) => {
    const shown = reattachOptimisticMessages(next, previous)
    expect(shown.slice(0, next.length)).toEqual(next)
    expect(shown.slice(next.length).every((message) => message.isOptimistic)).toBe(true)
    expect(shown.length - next.length).toBe(kept)
  })
})

it('gives a stored message the id of the one it replaces on screen', () => {
  const local = { role: 'assistant', timestamp: 5, content: 'Hi ', clientMessageId: 'id' }
  const next = [{ role: 'assistant', timestamp: 6, content: 'Hi', created_at: 'then' }]
  expect(reattachOptimisticMessages(next, [local])).toMatchObject([{ timestamp: 6, clientMessageId: 'id' }])
})

it('keeps that id when the server signs the URLs of its files again', () => {
  const shown = { role: 'user', timestamp: 5, content: 'Hi', created_at: 'then', clientMessageId: 'id' }
  const next = [{ role: 'user', timestamp: 5, content: 'Hi', created_at: 'then', media_refs: [] }]
  expect(reattachOptimisticMessages(next, [shown])).toMatchObject([{ clientMessageId: 'id' }])
})
