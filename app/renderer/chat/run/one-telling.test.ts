import { expect, test } from 'vitest'
import type { ChatMessage, ToolDetail } from '../chat-message'
import { tellOnce } from './one-telling'

const tool = (toolCallId: string) => ({ toolCallId }) as ToolDetail
const message = (content: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  role: 'assistant',
  content,
  timestamp: 1,
  ...more,
})
const run = (toolStream: ToolDetail[], blockReplies: ChatMessage[] = []) => ({ toolStream, blockReplies })

test('what a run shows is left out of the history until the run is over', () => {
  const stored = [
    message('check', { role: 'user' }),
    message('', { toolDetails: [tool('a')] }),
    message('One moment'),
    message('', { toolDetails: [tool('z')] }),
  ]
  const live = run([tool('a'), tool('b')], [message('One moment\n')])
  expect(tellOnce(stored, live)).toEqual({ messages: [stored[0], stored[3]], run: live })
  expect(tellOnce(stored, run([])).messages).toBe(stored)
})

test('the history gives a call the result that nobody heard, and keeps what was said in the same words long ago', () => {
  const done: ToolDetail = { ...tool('a'), phase: 'completed', result: 'text' }
  const stored = [message('One moment', { timestamp: -3_600_000 }), message('', { toolDetails: [done] })]
  const live = run([{ ...tool('a'), phase: 'calling' }, tool('b')], [message('One moment')])
  expect(tellOnce(stored, live)).toEqual({ messages: [stored[0]], run: { ...live, toolStream: [done, tool('b')] } })
})

test('what is done of a task is left out of the run, and what goes on out of the history', () => {
  const step = (...toolDetails: ToolDetail[]) => message('', { toolDetails, activityVisibility: 'execution_activity' })
  const said = message('One moment', { activityVisibility: 'execution_activity' })
  const stored = [step(tool('a')), said, step({ ...tool('b'), phase: 'calling' })]
  const told = tellOnce(stored, run([tool('a'), tool('b')], [message('One moment')]))
  expect(told).toEqual({ messages: [stored[0], said], run: run([tool('b')]) })
})
