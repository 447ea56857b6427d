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
  expect(tellOnce(stored, live).messages).toEqual([stored[0], stored[3]])
  expect(tellOnce(stored, live).run).toBe(live)
  expect(tellOnce(stored, run({})).messages).toBe(stored)
})

test('steps of a task that the history tells are left out of the run', () => {
  const stored = [message('', { toolDetails: [tool('a')], activityVisibility: 'execution_activity' })]
  const told = tellOnce(stored, run({ toolStream: [tool('a'), tool('b')] }))
  expect(told.messages).toBe(stored)
  expect(told.run.toolStream).toEqual([tool('b')])
})
