import { expect, test } from 'vitest'
import type { ChatMessage, ToolDetail } from '../chat-message'
import type { LiveRun } from './live-run'
import { tellOnce } from './one-telling'

const tool = (toolCallId: string) => ({ toolCallId }) as ToolDetail
const message = (content: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  role: 'assistant',
  content,
  timestamp: 1,
  ...more,
})
const run = (more: Partial<LiveRun>) => ({ toolStream: [], blockReplies: [], ...more }) as unknown as LiveRun

test('what a run shows is left out of the history until the run is over', () => {
  const stored = [
    message('check', { role: 'user' }),
    message('', { toolDetails: [tool('a')] }),
    message('One moment'),
    message('', { toolDetails: [tool('z')] }),
  ]
  const live = run({ toolStream: [tool('a'), tool('b')], blockReplies: [message('One moment')] })
  expect(tellOnce(stored, [live]).messages).toEqual([stored[0], stored[3]])
  expect(tellOnce(stored, [live]).runs).toEqual([live])
  expect(tellOnce(stored, [run({})]).messages).toBe(stored)
})

test('what is done of a task is left out of the run, and what goes on out of the history', () => {
  const step = (...toolDetails: ToolDetail[]) => message('', { toolDetails, activityVisibility: 'execution_activity' })
  const stored = [step(tool('a')), step({ ...tool('b'), phase: 'calling' })]
  const told = tellOnce(stored, [run({ toolStream: [tool('a'), tool('b')] })])
  expect(told.messages).toEqual([stored[0]])
  expect(told.runs[0]?.toolStream).toEqual([tool('b')])
})
