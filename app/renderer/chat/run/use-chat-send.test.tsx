import { beforeEach, expect, it, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { adaptHistoryMessages } from '../adapt-history-messages'
import type { ChatMessage } from '../chat-message'
import { readSession, useChatStore } from './chat-store'
import { useChatSend } from './use-chat-send'

const KEY = 'agent:care:ws:direct:1'
const ws = { isConnected: true, isOffline: false, call: vi.fn() }
const http = { upload: vi.fn() }
const callbacks = { onExpectRun: vi.fn(), onExpectRunFailed: vi.fn() }

function onMessageAdded(message: Omit<ChatMessage, 'timestamp'>, key: string) {
  useChatStore.getState().updateSessionMessages(key, (messages) => [...messages, { ...message, timestamp: 0 }])
}

beforeEach(() => {
  vi.resetAllMocks()
  Object.assign(ws, { isConnected: true, isOffline: false })
  ws.call.mockResolvedValue({})
  http.upload.mockImplementation(async (_path: string, form: FormData) => {
    const { name } = form.get('file') as File
    return { uuid: `id of ${name}`, filename: name }
  })
  useChatStore.setState({ sessions: new Map() })
})

async function mount() {
  const hook = renderDataHook(() => useChatSend({ sessionKey: KEY, agentId: 'care', onMessageAdded, ...callbacks }), {
    ws,
    http,
  })
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  return hook
}

const file = (name: string) => new File(['x'], name)
const shown = () => readSession(KEY).messages

it('shows a message immediately, uploads its files and sends them in order', async () => {
  const hook = await mount()
  http.upload.mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 5))
    return { uuid: 'slow', filename: 'a.png' }
  })
  const sending = hook.now.send(' hello ', KEY, [file('a.png'), file('b.pdf')])
  expect(shown()).toMatchObject([{ content: '[a.png, b.pdf]\nhello', clientContent: 'hello', isOptimistic: true }])
  expect(callbacks.onExpectRun).toHaveBeenCalledWith(KEY, shown()[0]?.clientMessageId)
  await sending
  const media = [
    { id: 'slow', filename: 'a.png' },
    { id: 'id of b.pdf', filename: 'b.pdf' },
  ]
  const params = { agentId: 'care', sessionKey: KEY, message: 'hello', stream: true, teamId: '', media }
  expect(ws.call.mock.calls).toEqual([['chat.send', params, 3_630_000]])
})

it.each([
  ['nothing', '  ', [], [], 0],
  ['a mention alone', '', [], [{ id: 'a', path: 'a', label: 'a', source: 'vault' as const, kind: 'file' as const }], 1],
  ['a file alone', '', [file('a')], [], 1],
])('sends a message unless it is empty: %s', async (_case, text, files, mentions, calls) => {
  const hook = await mount()
  await hook.now.send(text, KEY, files, '', mentions)
  expect(ws.call).toHaveBeenCalledTimes(calls)
})

it('shows that there is no connection, even for an empty message', async () => {
  const hook = await mount()
  ws.isOffline = true
  await hook.now.send('', KEY)
  await vi.waitFor(() => expect(hook.now.error).toMatch(/notConnected|Not connected/))
  expect(shown()).toEqual([])
})

it('returns a message to the composer when an upload fails, and the next message replaces it', async () => {
  const hook = await mount()
  http.upload.mockRejectedValueOnce(new Error('File too large'))
  expect(await hook.now.send('look', KEY, [file('a.png'), file('b.png')])).toEqual(['', KEY])
  expect(callbacks.onExpectRunFailed).toHaveBeenCalledWith(shown()[0]?.clientMessageId)
  expect(ws.call).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(hook.now.error).toBe('File too large'))
  expect(shown()).toHaveLength(1)

  expect(await hook.now.send('look at b', KEY, [file('b.png')])).toBeNull()
  expect(shown()).toMatchObject([{ clientContent: 'look at b' }])
  await vi.waitFor(() => expect(hook.now.error).toBeNull())
})

it.each([
  ['is sent after it', null, ['one', 'two'], [null, null]],
  // The conversation was never created, so the message also returns to the composer of a new one.
  ['returns to the composer with it', new Error('File too large'), [], Array(2).fill(['', KEY])],
])('a message after one whose file is still being uploaded %s', async (_case, failure, sent, places) => {
  const hook = await mount()
  let finish = () => {}
  http.upload.mockImplementationOnce(async () => {
    await new Promise<void>((resolve) => {
      finish = resolve
    })
    if (failure) throw failure
    return { uuid: 'slow', filename: 'a.png' }
  })
  const sending = [hook.now.send('one', KEY, [file('a.png')]), hook.now.send('two', KEY)]
  await new Promise((resolve) => setTimeout(resolve))
  expect(ws.call).not.toHaveBeenCalled()
  finish()
  expect(await Promise.all(sending)).toEqual(places)
  expect(ws.call.mock.calls.map(([, { message }]) => message)).toEqual(sent)
  expect(await hook.now.send('three', KEY)).toBeNull()
})

it('returns a message to the composer when the connection is lost during its upload', async () => {
  const hook = await mount()
  http.upload.mockImplementationOnce(async () => {
    ws.isOffline = true
    return { uuid: 'id', filename: 'voice.webm' }
  })
  expect(await hook.now.send('', KEY, [file('voice.webm')])).toEqual(['', KEY])
  expect(ws.call).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(hook.now.error).toMatch(/notConnected|Not connected/))
})

const old = { role: 'user', content: 'hello', created_at: '2026-01-01T10:00:00Z' }
const arrived = { ...old, created_at: '2026-01-01T11:00:00Z' }
const steps = Array.from({ length: 60 }, (_, step) => ({
  role: 'assistant',
  content: 'Looking',
  created_at: new Date(Date.UTC(2026, 0, 2, 0, step)).toISOString(),
}))

it.each([
  ['rejected immediately', true, [old], [KEY], 'No credit left'],
  ['rejected after its run', true, [old, arrived], null, 'No credit left'],
  ['lost while being sent', false, [old], [KEY], 'error.lost'],
  ['lost, and nothing else is stored', false, null, [KEY], 'error.lost'],
  ['answered while disconnected', false, [old, arrived], null, null],
  ['answered with more than a page of messages while disconnected', false, [old, arrived, ...steps], null, null],
])(
  'returns a message to the composer only if the server lacks it: %s',
  async (_case, isConnected, messages, places, error) => {
    const hook = await mount()
    useChatStore.getState().setSessionHistory(KEY, [old], adaptHistoryMessages([old]), false, null)
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    let isRunning = !isConnected
    ws.call.mockImplementation(async (method: string, { beforeCreatedAt = 'Z' }) => {
      const before = (isRunning ? [old] : messages)?.filter(({ created_at }) => created_at < beforeCreatedAt)
      if (method === 'chat.history') return { messages: before?.slice(-50) ?? null, hasMore: !!before?.[50] }
      if (method === 'chat.session.status') return { isRunning }
      ws.isConnected = isConnected
      throw new Error('No credit left')
    })
    const sending = hook.now.send('hello', KEY)
    await vi.advanceTimersByTimeAsync(1000)
    ws.isConnected = true
    await vi.advanceTimersByTimeAsync(1000)
    isRunning = false
    await vi.advanceTimersByTimeAsync(3000)
    vi.useRealTimers()
    expect(await sending).toEqual(places)
    await vi.waitFor(() => expect(hook.now.error).toBe(error))
  },
)

it('sends nothing if the user has signed out during the upload', async () => {
  const hook = await mount()
  useAuthStore.setState({ userId: 'a', tenantSlug: 'lotus' })
  http.upload.mockImplementationOnce(async () => {
    useAuthStore.setState({ userId: 'b' })
    return { uuid: 'id', filename: 'a' }
  })
  await hook.now.send('', KEY, [file('a')])
  expect(ws.call).not.toHaveBeenCalled()
})

it('shows a failure only in its conversation', async () => {
  const hook = await mount()
  ws.call.mockRejectedValueOnce(new Error('No credit left'))
  await hook.now.send('hello', 'agent:care:ws:direct:2')
  await new Promise((resolve) => setTimeout(resolve))
  expect(hook.now.error).toBeNull()
})

it('shows why a run could not be stopped, and rejects', async () => {
  const hook = await mount()
  ws.call.mockRejectedValueOnce(new Error('No such run'))
  await expect(hook.now.abort(KEY, 'run')).rejects.toThrow('No such run')
  expect(ws.call).toHaveBeenCalledWith('chat.abort', { sessionKey: KEY, runId: 'run' })
  await vi.waitFor(() => expect(hook.now.error).toBe('No such run'))
  expect(hook.now.errorSummary).toMatch(/abortFailed/)

  await hook.now.send('hello', KEY)
  ws.call.mockImplementationOnce(async () => {
    ws.isConnected = false
    throw new Error('Connection lost')
  })
  await expect(hook.now.abort(KEY, 'run')).rejects.toThrow('Connection lost')
  await new Promise((resolve) => setTimeout(resolve))
  expect(hook.now.error).toBeNull()
})
