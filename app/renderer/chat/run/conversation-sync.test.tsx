import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'
import type { AgentEvent, AgentEventPayload } from './agent-event'
import { type ChatSessionState, readSession, useChatStore } from './chat-store'
import { ConversationSync } from './conversation-sync'
import { joinExecutionThinking } from './run-stream'

const KEY = 'agent:care:ws:direct:1'

beforeEach(() => {
  useChatStore.setState({ sessions: new Map() })
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 1) })
  return () => vi.useRealTimers()
})

/** A gateway with responses set by the test. With `holds` they wait in `held` until the test releases them. */
function gateway() {
  const server = {
    isConnected: true,
    history: [] as ChatHistoryMessage[],
    hasMore: false,
    pageSize: 50,
    status: { isRunning: false } as Record<string, unknown>,
    calls: [] as string[],
    held: [] as (() => void)[],
    holds: false,
    async call(method: string, params: { beforeCreatedAt?: string }) {
      server.calls.push(method)
      const answer =
        method === 'chat.history'
          ? {
              messages: server.history
                .filter((one) => !params.beforeCreatedAt || (one.created_at ?? '') < params.beforeCreatedAt)
                .slice(-server.pageSize),
              hasMore: server.hasMore,
            }
          : server.status
      const copy = structuredClone(answer)
      if (server.holds) await new Promise<void>((resolve) => server.held.push(resolve))
      return copy
    },
  }
  return server
}

async function openConversation(server = gateway(), key = KEY) {
  const conversation = new ConversationSync(server as unknown as GatewayClient)
  conversation.open(key, 'care')
  conversation.connect()
  await vi.advanceTimersByTimeAsync(0)
  server.calls.length = 0
  return { conversation, server }
}

type Step = [type: string, payload?: AgentEventPayload, more?: Partial<AgentEvent>]

const started: Step = ['run.started']
const say = (content: string): Step => ['chunk', { content }]
const think = (content: string): Step => ['thinking', { content }]

function play(conversation: ConversationSync, steps: Step[]) {
  for (const [type, payload, more] of steps)
    conversation.run.handle({ type, runId: 'run', agentId: 'care', sessionKey: KEY, channel: 'ws', payload, ...more })
}

const frame = () => vi.advanceTimersByTimeAsync(20)
const shown = () => readSession(KEY).messages.map((message) => message.content)
const stored = (content: string, role = 'assistant', minute = 0): ChatHistoryMessage => ({
  role,
  content,
  created_at: new Date(Date.UTC(2026, 1, 1, 0, minute)).toISOString(),
})

it('opens a conversation whose history is null', async () => {
  const server = gateway()
  const call = vi.fn(async (method: string) => (method === 'chat.history' ? { messages: null } : server.status))
  const { conversation } = await openConversation(Object.assign(server, { call }))
  expect(call).toHaveBeenCalledWith('chat.history', expect.anything())
  expect(conversation.view.getState()).toMatchObject({ loading: false, failure: null })
})

describe('the events that are applied', () => {
  it.each<[string, boolean, Step[], string | null]>([
    ['an expected run', true, [started, say('a')], 'a'],
    ['an unexpected run', false, [started, say('a')], null],
    ['an announcement', false, [['run.started', {}, { runKind: 'announce' }], say('a')], 'a'],
    ['a run of another agent', true, [['run.started', {}, { agentId: 'other' }], say('a')], null],
    ['a run of another conversation', true, [['run.started', {}, { sessionKey: 'x' }], say('a')], null],
    ['a chunk of another run', true, [started, ['chunk', { content: 'b' }, { runId: 'other' }]], null],
    ['a chunk without a session key', true, [started, ['chunk', { content: 'a' }, { sessionKey: undefined }]], 'a'],
    ['a run on another channel', true, [['run.started', {}, { channel: 'zalo_oa' }], say('a')], null],
    ['a chunk after the end of the run', true, [started, ['run.failed', {}], say('a')], null],
  ])('%s', async (_case, isExpected, steps, streamText) => {
    const { conversation } = await openConversation()
    if (isExpected) conversation.expectRun(KEY)
    play(conversation, steps)
    await frame()
    expect(readSession(KEY).streamText).toBe(streamText)
  })
})

describe('the state of a run in progress', () => {
  const call: Step = ['tool.call', { id: '1', name: 'read_file', arguments: { path: 'a' } }]
  it.each<[string, Step[], Partial<ChatSessionState>]>([
    [
      'text and thinking',
      [think('Hm'), think('…'), say('An'), say('swer')],
      { thinkingText: 'Hm…', streamText: 'Answer' },
    ],
    ['thinking alone', [think('Hm')], { thinkingText: 'Hm', streamText: '' }],
    ['thinking before and after a call', [think('Hm'), call, think('Ah')], { thinkingText: 'Hm\nAh' }],
    ['arguments that are being streamed', [['tool.stream']], { isToolStreaming: true }],
    [
      'a call',
      [['tool.stream'], call],
      { isToolStreaming: false, toolStream: [expect.objectContaining({ phase: 'calling' })] },
    ],
    [
      'a result',
      [call, ['tool.result', { id: '1', result: 'text' }]],
      { toolStream: [expect.objectContaining({ name: 'read_file', phase: 'completed', result: 'text' })] },
    ],
    [
      'a failed call',
      [call, ['tool.result', { id: '1', is_error: true, content: 'no file' }]],
      { toolStream: [expect.objectContaining({ phase: 'error', errorContent: 'no file' })] },
    ],
    [
      'media',
      [['tool.media.attached', { media: [{ id: 'm', content_type: 'image/png' }] }]],
      { streamMedia: [expect.objectContaining({ id: 'm', kind: 'image', mimeType: 'image/png' })] },
    ],
    [
      'intermediate replies',
      [
        ['block.reply', { content: 'One moment' }],
        ['block.reply', {}],
      ],
      { blockReplies: [expect.objectContaining({ content: 'One moment', isBlockReply: true })] },
    ],
    [
      'retries',
      [
        ['activity', { phase: 'tool_exec', tool: 'shell' }],
        ['run.retrying', { attempt: 2, maxAttempts: 3 }],
      ],
      { activity: { phase: 'retrying', retryAttempt: 2, retryMax: 3 } },
    ],
  ])('%s', async (_case, steps, expected) => {
    const { conversation } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, ...steps])
    await frame()
    expect(readSession(KEY)).toMatchObject({ isRunning: true, ...expected })
  })

  it('writes texts at most once per frame, however many chunks arrive', async () => {
    const { conversation } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started])
    const write = vi.fn()
    const stop = useChatStore.subscribe(write)
    play(
      conversation,
      Array.from({ length: 500 }, () => say('x')),
    )
    expect(write).not.toHaveBeenCalled()
    await frame()
    stop()
    expect(write.mock.calls.length).toBeLessThanOrEqual(2)
    expect(readSession(KEY).streamText).toHaveLength(500)
  })

  it('shows the idle warning once', async () => {
    const { conversation } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, ['run.idle_warning'], ['run.idle_warning']])
    expect(readSession(KEY).messages).toMatchObject([
      { isNotification: true, notificationType: 'run.idle_warning:run' },
    ])
  })
})

describe('the end of a run', () => {
  const call: Step = ['tool.call', { id: '1', name: 'read_file' }]
  it.each<[string, Step[], boolean, Partial<ChatMessage>[]]>([
    ['keeps the answer', [think('Hm'), say('Hi'), ['run.completed']], false, [{ content: 'Hi', thinking: 'Hm' }]],
    [
      'keeps an answer with tool calls until the history is loaded',
      [say('Let me see'), call, say('Hi'), ['run.completed']],
      true,
      [{ content: 'Let me see', toolDetails: [expect.objectContaining({ toolCallId: '1' })] }, { content: 'Hi' }],
    ],
    ['loads the history if there is no text', [['run.completed']], true, []],
    [
      'keeps an answer that only has media, and loads the history',
      [['run.completed', { media: [{ id: 'm' }] }]],
      true,
      [{ content: '' }],
    ],
    ['keeps the text of a cancelled run', [say('H'), ['run.cancelled']], false, [{ content: 'H' }]],
    ['loads the history if a run was cancelled before its first text', [['run.cancelled']], true, []],
    [
      'shows why a run failed',
      [say('H'), ['run.failed', { error: '429 slow down' }]],
      false,
      [{ content: 'H' }, { errorDetails: '429 slow down' }],
    ],
    ['shows a failure without a reason', [['run.failed']], false, [{ errorDetails: 'Unknown error' }]],
  ])('%s', async (_case, steps, reloads, messages) => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, ...steps])
    expect(readSession(KEY)).toMatchObject({ isRunning: false, streamText: null, thinkingText: null, toolStream: [] })
    expect(readSession(KEY).messages).toMatchObject(messages)
    expect(server.calls.includes('chat.history')).toBe(reloads)
    await frame()
    expect(readSession(KEY).streamText).toBeNull()
  })

  it('loads the history after a run that was known from the status', async () => {
    const { conversation, server } = await openConversation()
    server.status = { isRunning: true, runId: 'run' }
    await conversation.checkStatus()
    play(conversation, [say('…end of it')])
    server.history = [stored('The whole of it')]
    play(conversation, [['run.completed']])
    await frame()
    expect(shown()).toEqual(['The whole of it'])
  })

  const question = stored('Q', 'user')
  const former = stored('Answer to the question before', 'assistant', 1)
  it.each([
    ['is in the history', [question], [stored('Sorry, that failed', 'assistant', 1)], 'Sorry, that failed'],
    ['is not in the history', [question], [], expect.stringContaining('busy')],
    [
      'belongs to a message that was sent during another answer',
      [question, former],
      [],
      expect.stringContaining('busy'),
    ],
  ])('shows the failure of a run known from the status once, when it %s', async (_case, history, added, last) => {
    const server = gateway()
    server.history = history
    server.status = { isRunning: true, runId: 'run' }
    const { conversation } = await openConversation(server)
    server.history = [...history, ...added]
    play(conversation, [['run.failed', { error: 'overloaded' }]])
    await frame()
    expect(shown()).toEqual([...history.map((message) => message.content), last])
  })

  const busy = expect.stringContaining('busy')
  it.each([
    ['none of it', [], ['Half', busy]],
    ['the text', [stored('Half', 'assistant', 1)], ['Half', busy]],
    ['the failure', [stored('Sorry, that failed', 'assistant', 1)], ['Half', 'Sorry, that failed']],
  ])('keeps a partial answer in its place when the history has %s of a failed run', async (_case, added, rest) => {
    const server = gateway()
    server.history = [question]
    server.status = { isRunning: true, runId: 'run' }
    const { conversation } = await openConversation(server)
    server.history = [question, ...added]
    play(conversation, [say('Half'), ['run.failed', { error: 'overloaded' }]])
    await frame()
    expect(shown()).toEqual(['Q', ...rest])

    conversation.addLocalMessage({ role: 'user', content: 'Q2', clientMessageId: '2', isOptimistic: true })
    const next = [stored('Q2', 'user', 2), stored('A2', 'assistant', 3)]
    for (const count of [0, 1, 2]) {
      server.history = [question, ...added, ...next.slice(0, count)]
      await conversation.loadHistory()
      expect(shown()).toEqual(['Q', ...rest, 'Q2', 'A2'].slice(0, count < 2 ? -1 : undefined))
    }
    server.history = [stored('New', 'user', 9)]
    await conversation.loadHistory()
    expect(shown()).toEqual(['New'])
  })

  it('shows a failure that overtakes the status response', async () => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, call, ['run.completed']])
    conversation.expectRun(KEY)
    server.history = [stored('Q', 'user'), stored('Q2', 'user', 1), stored('A', 'assistant', 2)]
    play(conversation, [started, ['run.failed', { error: 'overloaded' }]])
    for (const _load of [1, 2]) {
      await conversation.loadHistory()
      expect(shown()).toEqual(['Q', 'Q2', 'A', expect.stringContaining('busy')])
    }
  })

  it('deduplicates the answer when the history arrives before the final event', async () => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, say('Hi')])
    server.history = [stored('Hi')]
    await conversation.loadHistory()
    play(conversation, [['run.completed']])
    expect(shown()).toEqual(['Hi'])
  })

  it('keeps the answer in its place until the history can be loaded', async () => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, call, say('Hi')])
    server.isConnected = false
    play(conversation, [['run.completed']])
    conversation.addLocalMessage({ role: 'user', content: 'Q2', clientMessageId: '2', isOptimistic: true })
    const written = readSession(KEY).messages
    expect(shown()).toEqual(['', 'Hi', 'Q2'])
    server.isConnected = true
    server.history = [{ ...stored(''), tool_calls: [{ id: '1', name: 'read_file' }] }, stored('Hi', 'assistant', 1)]
    await conversation.loadHistory()
    expect(shown()).toEqual(['', 'Hi', 'Q2'])
    expect(readSession(KEY).messages.map((one) => one.clientMessageId)).toEqual(
      written.map((one) => one.clientMessageId),
    )
  })

  it('ignores a stale history that was requested before the end', async () => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, say('Hi')])
    server.holds = true
    const load = conversation.loadHistory()
    play(conversation, [['run.completed']])
    server.holds = false
    server.history = [stored('Hi')]
    for (const answer of server.held) answer()
    await load
    expect(shown()).toEqual(['Hi'])
  })
})

describe('the steps of an execution task', () => {
  const step = (key: string): Step => [
    'run.started',
    { execution_step_key: key, execution_step_title: key },
    { runKind: 'execution_task' },
  ]

  it('collect their thinking and tool calls until another run starts', async () => {
    const { conversation } = await openConversation()
    play(conversation, [
      step('one'),
      think('A'),
      ['tool.call', { id: '1' }],
      say('B EXECUTION_STEP_RESULT: {}'),
      ['run.completed'],
    ])
    expect(readSession(KEY)).toMatchObject({ isRunning: false, thinkingText: 'A\nB', streamText: null })
    play(conversation, [step('two'), think('C'), ['run.retrying', { attempt: 1, maxAttempts: 2 }]])
    await frame()
    const session = readSession(KEY)
    expect(session.thinkingText).toContain('C')
    expect(session.toolStream).toHaveLength(1)
    expect(session.activity).toMatchObject({ executionStepKey: 'two', executionStepTitle: 'two' })
    conversation.expectRun(KEY)
    play(conversation, [['run.completed'], started])
    expect(readSession(KEY)).toMatchObject({ thinkingText: null, toolStream: [] })
  })

  it.each([
    ['A', 'B EXECUTION_STEP_RESULT: {}', 'A\nB'],
    ['A', 'B EXEC', 'A\nB'],
    ['', ' B ', 'B'],
    ['A', 'THE', 'A\nTH'],
    ['A', 'EXECUTION_STEP_RESULT', 'A'],
    ['A', '', 'A'],
  ])('hide the marker of their result: %j, %j', (thinking, execution, joined) => {
    expect(joinExecutionThinking(thinking, execution)).toBe(joined)
  })
})

describe('late responses', () => {
  it('do not take over the run of another conversation', async () => {
    const { conversation, server } = await openConversation()
    server.holds = true
    server.status = { isRunning: true, runId: 'run', contextWindow: 5 }
    const check = conversation.checkStatus()
    conversation.open('other', 'care')
    for (const answer of server.held) answer()
    await check
    expect(conversation.view.getState()).toMatchObject({ contextWindow: null })
    expect(readSession('other')).toMatchObject({ isRunning: false, runId: null })
  })

  it.each<[string, Record<string, unknown>, Step[], Step[], boolean]>([
    ['end a run that has begun since', { isRunning: false }, [], [started], true],
    ['revive a run that has ended since', { isRunning: true, runId: 'run' }, [started], [['run.completed']], false],
  ])('do not %s', async (_case, status, before, after, isRunning) => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, before)
    server.status = status
    server.holds = true
    const check = conversation.checkStatus()
    play(conversation, after)
    for (const answer of server.held) answer()
    await check
    expect(readSession(KEY).isRunning).toBe(isRunning)
  })
})

describe('a run that starts after or during another one', () => {
  const running = { isRunning: true, runId: 'second' }
  const second = { runId: 'second' }

  it.each<[string, Step[]]>([
    ['starts unexpectedly, for example from another tab', [['run.started', {}, second]]],
    ['started during the first one', [started, say('One'), ['run.completed']]],
  ])('is shown when it %s', async (_case, steps) => {
    const { conversation, server } = await openConversation()
    if (steps.includes(started)) conversation.expectRun(KEY)
    server.status = running
    play(conversation, steps)
    await frame()
    play(conversation, [['chunk', { content: 'Two' }, second]])
    await frame()
    expect(readSession(KEY)).toMatchObject({ isRunning: true, runId: 'second', streamText: 'Two' })
  })

  it.each<[string, Step[], unknown]>([
    ['answered', [say('One'), ['run.completed']], 'One'],
    ['rejected after its run', [['run.failed', { error: 'No such model' }]], expect.stringMatching(/./)],
  ])('shows its failure immediately when the message before was %s', async (_case, end, first) => {
    const { conversation } = await openConversation()
    for (const message of ['1', '2']) conversation.expectRun(KEY, message)
    play(conversation, [['run.started', {}, { runKind: 'announce' }], ['run.completed'], started, ...end])
    if (end.length === 1) conversation.cancelExpectRun('1')
    play(conversation, [
      ['run.started', {}, second],
      ['run.failed', { error: 'overloaded' }, second],
    ])
    expect(shown()).toEqual([first, expect.stringContaining('busy')])
    // No more runs are expected.
    play(conversation, [started])
    expect(readSession(KEY).isRunning).toBe(false)
  })

  it('is not confused with the one that has just ended, if the status still reports that one', async () => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    server.status = { isRunning: true, runId: 'run' }
    play(conversation, [started, say('Hi'), ['run.completed']])
    await vi.advanceTimersByTimeAsync(1000)
    expect(readSession(KEY)).toMatchObject({ isRunning: false, runId: null })
    expect(shown()).toEqual(['Hi'])
  })

  it('loads the end of the first one from the history', async () => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    server.history = [stored('One'), stored('Two', 'assistant', 1)]
    const announced = { ...second, runKind: 'announce' }
    play(conversation, [started, say('O'), ['run.started', {}, announced], ['chunk', { content: 'Two' }, announced]])
    play(conversation, [['run.completed', {}, announced]])
    await frame()
    expect(shown()).toEqual(['One', 'Two'])
  })
})

describe('a conversation that is reopened after leaving it during an answer', () => {
  async function leaveAndReturn(status: Record<string, unknown>, history: ChatHistoryMessage[] | null) {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY)
    play(conversation, [started, think('Hm'), say('One')])
    conversation.open('other', 'care')
    play(conversation, [say('two')])
    await frame()
    expect(readSession(KEY)).toMatchObject({ isRunning: true, streamText: 'One' })
    expect(readSession('other')).toMatchObject({ isRunning: false, streamText: null })

    Object.assign(server, { status, history })
    // A partial answer must never be shown next to the complete one.
    const stop = useChatStore.subscribe(() => {
      const { streamText, messages } = readSession(KEY)
      if (status.isRunning !== true && messages.length > 0) expect(streamText).toBeNull()
    })
    conversation.open(KEY, 'care')
    conversation.connect()
    await frame()
    stop()
    return conversation
  }

  it('continues the streamed text', async () => {
    const conversation = await leaveAndReturn({ isRunning: true, runId: 'run' }, [stored('Q', 'user')])
    play(conversation, [say('three')])
    await frame()
    expect(readSession(KEY).streamText).toMatch(/^One\s+…\s+three$/)
    expect(readSession(KEY).thinkingText).toBe('Hm')
    expect(shown()).toEqual(['Q'])
  })

  it('loads the output that was missed from the history', async () => {
    const turn = (content: string, id: string, minute: number) => ({
      ...stored(content, 'assistant', minute),
      tool_calls: [{ id, name: 'read_file' }],
    })
    const conversation = await leaveAndReturn({ isRunning: true, runId: 'run', activity: { phase: 'tool_exec' } }, [
      stored('Q', 'user'),
      turn('One two', '1', 1),
      stored('Q2', 'user', 2),
    ])
    expect(shown()).toEqual(['Q', 'One two', 'Q2'])
    expect(readSession(KEY).streamText).toBeNull()
    play(conversation, [say('Three')])
    await frame()
    expect(readSession(KEY).streamText).toBe('Three')
  })

  it('starts with an empty text if another run is in progress', async () => {
    const conversation = await leaveAndReturn({ isRunning: true, runId: 'next', activity: { phase: 'streaming' } }, [
      stored('One two'),
    ])
    play(conversation, [['chunk', { content: 'rest' }, { runId: 'next' }]])
    await frame()
    expect(readSession(KEY).streamText).toMatch(/^\s+…\s+rest$/)
    expect(shown()).toEqual(['One two'])
  })

  it('shows the complete answer, or that the run was interrupted', async () => {
    await leaveAndReturn({ isRunning: false }, [stored('Q', 'user'), stored('One two', 'assistant', 1)])
    expect(shown()).toEqual(['Q', 'One two'])
    useChatStore.setState({ sessions: new Map() })
    await leaveAndReturn({ isRunning: false }, [stored('Q', 'user')])
    expect(shown()).toEqual(['Q', 'One', expect.stringMatching(/interrupted/)])
  })

  it('reports no interruption when the history could not be loaded', async () => {
    await leaveAndReturn({ isRunning: false }, null)
    expect(shown()).toEqual(['One'])
  })
})

it('detects a missed end of a run, and marks the missing text of one that continues', async () => {
  const { conversation, server } = await openConversation()
  conversation.expectRun(KEY)
  play(conversation, [started, say('One')])
  await frame()

  server.status = { isRunning: true, runId: 'run' }
  server.isConnected = false
  conversation.connect()()
  server.isConnected = true
  conversation.connect()
  play(conversation, [say('three')])
  await frame()
  expect(readSession(KEY).streamText).toMatch(/^One\s+…\s+three$/)

  server.status = { isRunning: false }
  server.history = [stored('One two three')]
  const stop = conversation.poll()
  await vi.advanceTimersByTimeAsync(2500)
  stop()
  expect(readSession(KEY)).toMatchObject({ isRunning: false, streamText: null })
  expect(shown()).toEqual(['One two three'])
})

it.each([
  ['reports an interruption if the answer is missing', [stored('Q', 'user')], true, []],
  ['reports nothing if the answer is complete', [stored('Q', 'user'), stored('A', 'assistant', 1)], false, []],
  [
    'does not report a follow-up message as unanswered',
    [stored('Q', 'user'), stored('A', 'assistant', 1)],
    false,
    ['Next'],
  ],
])('after a reconnect, %s', async (_case, history, isTold, sent) => {
  const { conversation, server } = await openConversation()
  conversation.expectRun(KEY)
  play(conversation, [started, say('A')])
  server.isConnected = false
  conversation.connect()()
  for (const content of sent) {
    conversation.addLocalMessage({ role: 'user', content, clientMessageId: content, isOptimistic: true })
    conversation.expectRun(KEY, content)
  }
  server.isConnected = true
  server.history = history
  conversation.connect()
  await frame()
  await frame()
  expect(readSession(KEY)).toMatchObject({ isRunning: false })
  expect(shown()).toEqual(['Q', 'A', ...(isTold ? [expect.stringMatching(/interrupted/)] : sent)])
  expect(readSession(KEY).messages.some((message) => message.errorDetails)).toBe(isTold)
})

it('reports no missing answer if the next run starts while the history is loaded', async () => {
  const { conversation, server } = await openConversation()
  for (const message of ['1', '2']) conversation.expectRun(KEY, message)
  play(conversation, [started, say('A')])
  server.isConnected = false
  conversation.connect()()
  server.isConnected = true
  server.history = [stored('Q', 'user'), stored('A', 'assistant', 1), stored('Next', 'user', 2)]
  server.holds = true
  conversation.connect()
  server.held.shift()?.()
  await frame()
  play(conversation, [['run.started', {}, { runId: 'second' }]])
  server.held.shift()?.()
  await frame()
  expect(shown()).toEqual(['Q', 'A', 'Next'])
})

it.each([
  ['shows its answer when its run starts seconds later', [started, say('B'), ['run.completed']], 'B'],
  ['shows an interruption when no run starts', [], expect.stringMatching(/interrupted/)],
] as [string, Step[], unknown][])(
  'a follow-up message to a run that ended while disconnected %s',
  async (_case, later, last) => {
    const { conversation, server } = await openConversation()
    conversation.expectRun(KEY, '1')
    play(conversation, [started, say('A')])
    conversation.addLocalMessage({ role: 'user', content: 'Next', clientMessageId: '2', isOptimistic: true })
    conversation.expectRun(KEY, '2')
    server.isConnected = false
    conversation.connect()()
    server.isConnected = true
    server.history = [stored('Q', 'user'), stored('A', 'assistant', 1), stored('Next', 'user', 2)]
    conversation.connect()
    await vi.advanceTimersByTimeAsync(5000)
    expect(shown()).toEqual(['Q', 'A', 'Next'])
    play(conversation, later)
    await vi.advanceTimersByTimeAsync(11_000)
    expect(shown()).toEqual(['Q', 'A', 'Next', last])
  },
)

it('reports an interruption even if the user leaves the conversation before, and returns', async () => {
  const { conversation, server } = await openConversation()
  conversation.expectRun(KEY, '1')
  play(conversation, [started])
  server.isConnected = false
  conversation.connect()()
  server.isConnected = true
  server.history = [stored('Q', 'user')]
  const leave = conversation.connect()
  await vi.advanceTimersByTimeAsync(5000)
  leave()
  await openConversation(server)
  await vi.advanceTimersByTimeAsync(11_000)
  expect(shown()).toEqual(['Q', expect.stringMatching(/interrupted/)])
})

const reply: Step = ['block.reply', { content: 'Wait' }]
it.each<[string, Step[], string[], unknown[], Step[]?]>([
  ['an interruption if none of its events had arrived', [], ['Q'], ['Q', expect.stringMatching(/interrupted/)]],
  ['no interruption if it starts later', [], ['Q'], ['Q', 'A'], [started, say('A'), ['run.completed']]],
  [
    'an interruption after an intermediate reply',
    [started, reply],
    ['Q', 'Wait'],
    ['Q', 'Wait', expect.stringMatching(/interrup/)],
  ],
  ['no interruption if it has answered', [], ['Q', 'A'], ['Q', 'A']],
  ['no interruption if the message itself was lost', [], [], ['Q']],
  [
    'an interruption if the server stores messages only after their run',
    [started, say('A')],
    ['Hi', 'Hello'],
    ['Hi', 'Hello', 'Q', 'A', expect.stringMatching(/interrupted/)],
  ],
])('a run that ended while disconnected shows %s', async (_case, steps, history, expected, later = []) => {
  const { conversation, server } = await openConversation()
  conversation.addLocalMessage({ role: 'user', content: 'Q', clientMessageId: '1', isOptimistic: true })
  conversation.expectRun(KEY, '1')
  play(conversation, steps)
  server.isConnected = false
  conversation.connect()()
  server.isConnected = true
  server.history = history.map((content, minute) => stored(content, minute ? 'assistant' : 'user', minute))
  conversation.connect()
  await frame()
  play(conversation, later)
  await vi.advanceTimersByTimeAsync(11_000)
  expect(shown()).toEqual(expected)
})

it('creates a conversation with its first message, without loading its history', async () => {
  const { conversation, server } = await openConversation(gateway(), '')
  server.status = { isRunning: true, runId: 'run' }
  conversation.begin(KEY)
  conversation.expectRun(KEY)
  conversation.addLocalMessage({ role: 'user', content: 'Hi', clientMessageId: '1', isOptimistic: true }, KEY)
  play(conversation, [started, say('Hello')])
  conversation.open(KEY, 'care')
  conversation.connect()
  await frame()
  expect(server.calls).not.toContain('chat.history')
  expect(shown()).toEqual(['Hi'])
  expect(readSession(KEY).streamText).toBe('Hello')
})

describe('older pages', () => {
  it('are prepended and keep local messages', async () => {
    const server = gateway()
    server.history = [stored('3', 'user', 3), stored('4', 'assistant', 4)]
    server.hasMore = true
    const { conversation } = await openConversation(server)
    conversation.addLocalMessage({ role: 'user', content: '5', clientMessageId: '5', isOptimistic: true })
    server.history = [stored('1', 'user', 1), stored('2', 'assistant', 2)]
    server.hasMore = false
    await conversation.loadOlderMessages()
    expect(shown()).toEqual(['1', '2', '3', '4', '5'])
    await conversation.loadOlderMessages()
    expect(server.calls).toHaveLength(1)

    server.history = [stored('3', 'user', 3), stored('4', 'assistant', 4)].slice(1)
    server.hasMore = true
    await conversation.loadHistory()
    expect(shown()).toEqual(['1', '2', '3', '4', '5'])
    expect(readSession(KEY).hasMore).toBe(false)
  })

  it('are kept when more than a page of new messages was stored', async () => {
    const server = gateway()
    const turns = [1, 2, 3, 4, 5, 6, 7].map((minute) => stored(String(minute), 'user', minute))
    Object.assign(server, { history: turns.slice(0, 2), hasMore: true, pageSize: 2 })
    const { conversation } = await openConversation(server)
    server.history = turns
    await conversation.loadHistory()
    expect(shown()).toEqual(['1', '2', '3', '4', '5', '6', '7'])
  })

  it('are not loaded when a conversation with many new messages is reopened', async () => {
    const server = gateway()
    const turns = [1, 2, 3, 4, 5, 6, 7].map((minute) => stored(String(minute), 'user', minute))
    Object.assign(server, { history: turns.slice(0, 2), hasMore: true, pageSize: 2 })
    await openConversation(server)
    server.history = turns
    const { conversation } = await openConversation(server)
    expect(shown()).toEqual(['6', '7'])
    await conversation.loadOlderMessages()
    expect(shown()).toEqual(['4', '5', '6', '7'])
  })

  it('are dropped when too many new pages would have to be loaded', async () => {
    const server = gateway()
    const turns = Array.from({ length: 50 }, (_, minute) => stored(String(minute), 'user', minute))
    Object.assign(server, { history: turns.slice(0, 2), hasMore: true, pageSize: 2 })
    const { conversation } = await openConversation(server)
    server.history = turns
    await conversation.loadHistory()
    expect(server.calls).toHaveLength(5)
    expect(shown()).toEqual(turns.slice(-10).map(({ content }) => content))
    expect(readSession(KEY)).toMatchObject({ hasMore: true, oldestCursor: turns[40]?.created_at })

    // More messages than one page follow this one.
    conversation.addLocalMessage({ role: 'user', content: 'Q', clientMessageId: 'Q', isOptimistic: true })
    server.history = [
      ...turns,
      stored('Q', 'user', 50),
      ...turns.map((_, at) => stored(`A${at}`, 'assistant', 51 + at)),
    ]
    await conversation.loadHistory()
    expect(shown().indexOf('Q')).toBe(shown().indexOf('A0') - 1)
  })

  it('are dropped when messages between them and the newest page are missing', async () => {
    const server = gateway()
    server.history = [stored('1'), stored('2', 'user', 1)]
    server.hasMore = true
    const { conversation } = await openConversation(server)
    server.history = [stored('8', 'assistant', 8), stored('9', 'user', 9)]
    await conversation.loadHistory()
    expect(shown()).toEqual(['8', '9'])
    expect(readSession(KEY)).toMatchObject({ hasMore: true, oldestCursor: server.history[0]?.created_at })
  })

  it('are dropped when the conversation was cleared elsewhere', async () => {
    const server = gateway()
    server.history = [stored('1'), stored('2', 'user', 1)]
    const { conversation } = await openConversation(server)
    server.history = [stored('new', 'user', 9)]
    await conversation.loadHistory()
    expect(shown()).toEqual(['new'])
  })
})
