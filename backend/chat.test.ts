import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { chat } from './areas/chat'
import { traces } from './areas/traces'
import { LocalBackend } from './server'

const KEY = 'agent:lotus-care:ws:direct:test'
let backend: LocalBackend

beforeEach(async () => {
  backend = await LocalBackend.start()
  backend.stateOf(chat).pace = 0
})
afterEach(() => backend.stop())

/** Connects a member. `events` contains the state of the conversation at the time of each event. */
async function connect() {
  const events: { type: string; isRunning: boolean; stored: number }[] = []
  vi.spyOn(backend, 'send').mockImplementation((event, payload) => {
    if (event !== 'agent') return
    const conversation = backend.stateOf(chat).conversations.get(KEY)
    const { type } = payload as { type: string }
    events.push({ type, isRunning: conversation?.run !== null, stored: conversation?.messages.length ?? 0 })
  })
  const socket = new WebSocket(`${backend.url.replace('http', 'ws')}/ws`)
  await new Promise((resolve) => socket.once('open', resolve))
  const answers = new Map<string, (payload: Record<string, unknown>) => void>()
  socket.on('message', (data) => {
    const frame = JSON.parse(String(data))
    answers.get(frame.id)?.(frame.payload ?? frame.error)
  })
  let last = 0
  const call = (method: string, params: object) =>
    new Promise<Record<string, unknown>>((resolve) => {
      const id = String(++last)
      answers.set(id, resolve)
      socket.send(JSON.stringify({ type: 'req', id, method, params }))
    })
  await call('connect', { token: backend.accounts.login('owner@example.com', 'demo').access_token })
  const send = (message: string) => call('chat.send', { sessionKey: KEY, agentId: 'lotus-care', message })
  return { call, send, events }
}

it.each([
  ['hello', 'run.completed', 2],
  ['check the stock', 'run.completed', 6],
  ['crash', 'run.failed', 1],
])('stores all messages of "%s" and ends the run before it sends %s', async (message, end, stored) => {
  const { send, events } = await connect()
  await send(message)
  expect(events.at(-1)).toEqual({ type: end, isRunning: false, stored })
})

it('records the steps of a run in a trace', async () => {
  const { send } = await connect()
  await send('check the stock')
  const { trace, spans } = backend.stateOf(traces).traces[0] ?? {}
  expect(trace).toMatchObject({ status: 'completed', agent_id: 'agent-care', input_preview: 'check the stock' })
  expect(spans?.map(({ span_type }) => span_type)).toEqual([
    'agent',
    'llm_call',
    'tool_call',
    'llm_call',
    'tool_call',
    'llm_call',
  ])
  expect(spans?.filter(({ status }) => status !== 'completed')).toEqual([])
})

it('stops an endless run and keeps its text', async () => {
  const { call, send, events } = await connect()
  backend.stateOf(chat).pace = 0.05
  const sending = send('go on forever')
  await expect.poll(() => events.filter((event) => event.type === 'chunk').length).toBeGreaterThan(3)
  const { runId, isRunning } = await call('chat.session.status', { sessionKey: KEY })
  expect(isRunning).toBe(true)
  await call('chat.abort', { sessionKey: KEY, runId })
  await sending
  expect(events.at(-1)).toMatchObject({ type: 'run.cancelled', isRunning: false, stored: 2 })
})

it('paginates a long conversation without gaps or duplicates', async () => {
  const { call } = await connect()
  const [sessionKey = ''] = backend.stateOf(chat).conversations.keys()
  const times: string[] = []
  let hasMore = true
  while (hasMore) {
    const page = await call('chat.history', { sessionKey, limit: 50, beforeCreatedAt: times[0] })
    times.unshift(...(page.messages as { created_at: string }[]).map((message) => message.created_at))
    hasMore = page.hasMore === true
  }
  expect(times.length).toBeGreaterThan(120)
  expect(times).toEqual([...new Set(times)].sort())
})
