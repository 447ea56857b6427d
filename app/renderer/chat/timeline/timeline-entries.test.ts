import { expect, test } from 'vitest'
import type { ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import type { ExecutionTaskEntry } from '../run/execution-task'
import { buildTimelineEntries, type TimelineEntry } from './timeline-entries'

const say = (content: string, at: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  role: 'assistant',
  content,
  timestamp: at,
  ...more,
})
const call = (id: string, at: number, more: Partial<ChatMessage> = {}) =>
  say(' ', at, { toolDetails: [{ toolCallId: id } as ToolDetail], ...more })
const step = (id: string, at: number, key: string) =>
  call(id, at, {
    activityVisibility: 'execution_activity',
    executionActivityStepKey: key,
    executionActivityStepTitle: `Step ${key}`,
  })
const task = (taskId: string, createdAt: string | number): ExecutionTaskEntry => ({
  task: { taskId, status: 'pending', createdAt: typeof createdAt === 'number' ? iso(createdAt) : createdAt },
  steps: [],
})
const iso = (at: number) => new Date(at).toISOString()

/** The visible content of the rows, abbreviated. */
const summarize = (entries: TimelineEntry[]) =>
  entries.map((entry) => {
    if ('message' in entry) return entry.message.content
    if ('task' in entry) return `<${entry.task.task.taskId}>`
    const ids = entry.messages.map(({ toolDetails }) => toolDetails?.[0]?.toolCallId).join('+')
    return entry.kind === 'merged-tools' ? ids : `${entry.stepTitle}: ${ids}`
  })

test.each([
  {
    what: 'groups consecutive tool calls until a text follows',
    messages: [call('a', 1), call('b', 2), say('Hm', 3), call('c', 4)],
    rows: ['a+b', 'Hm', 'c'],
  },
  {
    what: 'shows a tool call with an image as a message',
    messages: [call('a', 1), call('b', 2, { mediaItems: [{ id: 'picture' } as MediaItem] }), call('c', 3)],
    rows: ['a', ' ', 'c'],
  },
  {
    what: 'hides system messages that have the role of the user',
    messages: [
      say('[System] Summarise', 1, { role: 'user' }),
      say('What is [System]?', 2, { role: 'user' }),
      say('', 3, { role: 'user' }),
    ],
    rows: ['What is [System]?', ''],
  },
  {
    what: 'groups the messages of each task step',
    messages: [step('a', 1, 'x'), step('b', 2, 'x'), step('c', 3, 'y')],
    rows: ['Step x: a+b', 'Step y: c'],
  },
  {
    what: 'continues a group of tool calls after a task step',
    messages: [call('a', 1), step('s', 2, 'x'), call('b', 3), say('Done', 4)],
    rows: ['Step x: s', 'a+b', 'Done'],
  },
  {
    what: 'ends the group of a task step with a tool call',
    messages: [step('s', 1, 'x'), call('a', 2), step('t', 3, 'x')],
    rows: ['Step x: s', 'Step x: t', 'a'],
  },
])('$what', ({ messages, rows }) => {
  expect(summarize(buildTimelineEntries(messages))).toEqual(rows)
})

test('places a task after the message that refers to it, otherwise by its time, otherwise last', () => {
  const messages = [say('1', 1000), say('2', 2000, { execution_task_refs: [{ task_id: 'named' }] }), say('3', 3000)]
  const rows = (one: ExecutionTaskEntry) => summarize(buildTimelineEntries(messages, [one])).join(' ')
  expect(rows(task('named', 3500))).toBe('1 2 <named> 3')
  expect(rows(task('dated', 1500))).toBe('1 <dated> 2 3')
  expect(rows(task('early', 500))).toBe('1 2 3 <early>')
  expect(rows(task('odd', 'soon'))).toBe('1 2 3 <odd>')
  expect(summarize(buildTimelineEntries([], [task('alone', 1)]))).toEqual(['<alone>'])
  expect(summarize(buildTimelineEntries([step('s', 1, 'x')], [task('t', 1)]))).toEqual(['Step x: s', '<t>'])
})

test('keeps the ids of rows when older messages are loaded, also within a group', () => {
  const messages = [call('b', 2), call('c', 3), say('Hm', 4), say('Hm', 4)]
  const ids = buildTimelineEntries(messages).map(({ id }) => id)
  expect(new Set(ids).size).toBe(3)
  const older = [say('Before', 0), call('a', 1), ...messages]
  expect(buildTimelineEntries(older).map(({ id }) => id)).toEqual([expect.any(String), ...ids])
})
