import { expect, test } from 'vitest'
import type { ChatMessage, ToolDetail } from '../chat-message'
import { deduplicateRun } from './deduplicate-run'

const tool = (toolCallId: string) => ({ toolCallId }) as ToolDetail
const message = (content: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  role: 'assistant',
  content,
  timestamp: 1,
  ...more,
})
const run = (toolStream: ToolDetail[], blockReplies: ChatMessage[] = []) => ({ toolStream, blockReplies })

test('drops stored duplicates of what a run streams', () => {
  const stored = [
    message('check', { role: 'user' }),
    message('', { toolDetails: [tool('a')] }),
    message('One moment'),
    message('', { toolDetails: [tool('z')] }),
  ]
  const live = run([tool('a'), tool('b')], [message('One moment\n')])
  expect(deduplicateRun(stored, live)).toEqual({ messages: [stored[0], stored[3]], run: live })
  expect(deduplicateRun(stored, run([])).messages).toBe(stored)
})

test('fills in missed results from the history, and keeps an older message with the same text', () => {
  const done: ToolDetail = { ...tool('a'), phase: 'completed', result: 'text' }
  const at = (created_at: string) => message('One moment', { created_at, timestamp: Date.parse(created_at) })
  const stored = [at('2026-03-01T10:00:00Z'), message('', { toolDetails: [done] }), at('2026-03-01T10:00:09Z')]
  // The device's clock must not matter, hence the timestamp of 0.
  const reply = message('One moment', { storedBefore: '2026-03-01T10:00:05Z', timestamp: 0 })
  const live = run([{ ...tool('a'), phase: 'calling' }, tool('b')], [reply])
  expect(deduplicateRun(stored, live)).toEqual({
    messages: [stored[0]],
    run: { ...live, toolStream: [done, tool('b')] },
  })
})

test('shows completed steps of a task from the history and running ones from the stream', () => {
  const step = (...toolDetails: ToolDetail[]) => message('', { toolDetails, activityVisibility: 'execution_activity' })
  const said = message('One moment', { activityVisibility: 'execution_activity' })
  const stored = [step(tool('a')), said, step({ ...tool('b'), phase: 'calling' })]
  const result = deduplicateRun(stored, run([tool('a'), tool('b')], [message('One moment')]))
  expect(result).toEqual({ messages: [stored[0], said], run: run([tool('b')]) })
})
