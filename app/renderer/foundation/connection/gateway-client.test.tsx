// @vitest-environment node
import { setImmediate as turn } from 'node:timers/promises'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocketServer } from 'ws'
import { sessionLeaveReason } from '../leaving/leave-guards'
import { type Backend, credentialsOf, openTab, startBackend } from '../testing/open-tab'
import { LostResponseError, SessionChangedError } from './api-error'
import type { GatewayMethod } from './gateway-methods'
import { membershipOf } from './handshake'
import { gatewayUrl } from './urls'

type Tab = ReturnType<typeof openTab>

const END = Symbol('end')
const READS: GatewayMethod[] = [
  'cron.list',
  'config.defaults',
  'execution.tasks.events',
  'execution.tasks.get-batch',
  'hooks.history',
  'sessions.preview',
  'tenants.mine',
  'usage.summary',
  'workspace.ai.catalog',
  'workspace.wallet.ledger',
  'zalo.personal.contacts',
  'zalo.personal.findUser',
  'zalo.personal.getSentFriendRequest',
]
let backend: Backend
let endings: (() => void)[] = []

beforeAll(async () => {
  backend = await startBackend()
})
beforeEach(() => {
  // The sockets are real. Only the delays between attempts are skipped.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  backend.faults.clear()
  backend.faults.received.length = 0
})
afterEach(() => {
  for (const end of endings) end()
  endings = []
  vi.useRealTimers()
})
afterAll(() => backend.stop())

/** Lets real network events continue until the condition is true. */
async function until(condition: () => boolean) {
  for (let turns = 0; turns < 20_000; turns += 1) {
    if (condition()) return
    await turn()
  }
  throw new Error(`Never came true: ${condition}`)
}

async function openConnectedTab(account = 'admin', workspace?: string): Promise<Tab> {
  const tab = openTab()
  tab.session.getState().signIn(credentialsOf(backend, account))
  if (workspace) tab.session.getState().chooseTenant(workspace)
  endings.push(tab.follow())
  await until(() => tab.session.getState().tenantId !== '')
  return tab
}

const connects = () => backend.faults.requests('connect').length

test('connects a signed-in user, selects their only workspace and stores their role', async () => {
  const { session, ws } = await openConnectedTab()
  expect(ws.isConnected).toBe(true)
  expect(session.getState()).toMatchObject({
    connected: true,
    role: 'admin',
    isOwner: false,
    tenantSlug: 'lotus-coffee',
    tenantName: 'Lotus Coffee',
    tenantSelected: true,
  })
  expect(connects()).toBe(1)
})

test('only the first connection uses the socket that the document has opened', async () => {
  const socket = new WebSocket(gatewayUrl())
  Object.assign(window, { tavelmirSocket: socket })
  await until(() => socket.readyState === WebSocket.OPEN)
  const { ws } = await openConnectedTab()
  const isClosed = vi.fn()
  socket.onclose = isClosed
  expect(ws.isConnected).toBe(true)
  ws.connect()
  await until(() => connects() === 2 && isClosed.mock.calls.length === 1)
  await until(() => ws.isConnected)
})

test('a prefetched response is used once, by the next equal call, and not after it was cleared', async () => {
  const { ws } = await openConnectedTab()
  const callCount = () => backend.faults.requests('agents.list').length
  ws.prefetch('agents.list', { page: 1 })
  await until(() => callCount() === 1)
  const [first, other] = await Promise.all([ws.call('agents.list', { page: 1 }), ws.call('agents.list', { page: 2 })])
  expect(first).toEqual(other)
  expect(callCount()).toBe(2)
  await ws.call('agents.list', { page: 1 })
  expect(callCount()).toBe(3)

  ws.prefetch('agents.list')
  ws.clearPrefetched()
  await ws.call('agents.list')
  expect(callCount()).toBe(5)
})

test('a request is sent again if its prefetch has failed', async () => {
  const { ws, http } = await openConnectedTab()
  for (const name of ['agents.list', 'GET /v1/agents']) backend.faults.fail(name, {}, { times: 1 })
  for (const _ of [1, 2]) {
    ws.prefetch('agents.list')
    http.prefetch('/v1/agents')
  }
  const expected = { agents: expect.any(Array) }
  expect(await Promise.all([ws.call('agents.list'), http.get('/v1/agents')])).toMatchObject([expected, expected])
  expect(backend.faults.requests('agents.list')).toHaveLength(2)
  expect(backend.faults.requests('GET /v1/agents')).toHaveLength(2)
})

test('a call returns its response, its error or a timeout', async () => {
  const { ws } = await openConnectedTab()
  expect(await ws.call('account.status')).toEqual({ complete: true })
  backend.faults.fail('account.status', { code: 'NOT_FOUND', message: 'Gone' })
  await expect(ws.call('account.status')).rejects.toMatchObject({ code: 'NOT_FOUND', message: 'Gone' })

  backend.faults.respond('account.status', () => new Promise(() => {}))
  const late = expect(ws.call('account.status')).rejects.toMatchObject({
    code: 'AGENT_TIMEOUT',
    message: 'account.status timed out after 30000ms',
  })
  await vi.advanceTimersByTimeAsync(30_000)
  await late
})

test('if responses are lost, a read is repeated once, and a change rejects with a lost response', async () => {
  const { ws } = await openConnectedTab()
  const request = (method: 'agents.list' | 'sessions.delete') => {
    backend.faults.respond(method, () => new Promise(() => {}))
    return ws.call(method).catch((failure) => failure instanceof LostResponseError)
  }
  const [read, change] = [request('agents.list'), request('sessions.delete')]
  const callCount = () => backend.faults.requests('agents.list').length
  for (const times of [1, 2]) {
    await until(() => callCount() === times)
    backend.dropSockets()
    await until(() => ws.status === 'waiting')
    await vi.advanceTimersByTimeAsync(1000)
    await until(() => ws.isConnected)
  }
  expect(await Promise.all([read, change])).toEqual([false, true])
  expect(callCount()).toBe(2)
  expect(backend.faults.requests('sessions.delete')).toHaveLength(1)
})

test('requests during a short disconnection are sent once after the reconnect, unless the session has changed', async () => {
  const { session, ws, http } = await openConnectedTab('owner', 'lotus-coffee')
  const abort = (runId: string) => ws.call('chat.abort', { runId }).catch((failure) => failure)
  const seen = () =>
    backend.faults.received.filter(({ name }) => ['chat.abort', 'GET /v1/agents'].includes(name)).length
  backend.faults.respond('chat.abort', { done: true })
  const blink = async () => {
    backend.dropSockets()
    await until(() => ws.status === 'waiting')
    expect(session.getState()).toMatchObject({ connected: false, isOffline: false })
  }
  await blink()
  const responses = [abort('one'), http.get('/v1/agents')]
  await vi.advanceTimersByTimeAsync(900)
  expect(seen()).toBe(0)
  await vi.advanceTimersByTimeAsync(100)
  expect(await Promise.all(responses)).toEqual([{ done: true }, expect.anything()])
  expect(seen()).toBe(2)

  await blink()
  const left = [abort('two'), http.post('/v1/agents', {}).catch((failure) => failure)]
  session.getState().chooseTenant('river-books')
  expect(await Promise.all(left)).toEqual([expect.any(SessionChangedError), expect.any(SessionChangedError)])
  await until(() => session.getState().connected)
  expect(seen()).toBe(2)
  expect(backend.faults.requests('POST /v1/agents')).toHaveLength(0)
})

test('only waiting changes, not reads, warn before the user leaves', async () => {
  const { ws } = await openConnectedTab()
  backend.dropSockets()
  await until(() => ws.status === 'waiting')
  const request = (method: GatewayMethod) => ws.call(method).catch(() => {})
  const reads = READS.map(request)
  expect(sessionLeaveReason()).toBeUndefined()
  const change = request('chat.abort')
  expect(sessionLeaveReason()).toBe('work')
  await vi.advanceTimersByTimeAsync(1000)
  await Promise.all([...reads, change])
})

test('after 4 s offline new requests fail, and waiting ones are sent after the reconnect', async () => {
  const { session, ws } = await openConnectedTab()
  await backend.stop()
  await until(() => ws.status === 'waiting')
  const waiting = ws.call('account.status')
  await vi.advanceTimersByTimeAsync(3900)
  expect(session.getState().isOffline).toBe(false)
  await vi.advanceTimersByTimeAsync(100)
  expect(session.getState().isOffline).toBe(true)
  await expect(ws.call('account.status')).rejects.toMatchObject({ message: 'WebSocket not connected' })
  await backend.listen()
  ws.wake()
  // The timeout starts when the request is sent.
  expect(await waiting).toEqual({ complete: true })
  expect(session.getState().isOffline).toBe(false)
})

test.each([
  ['the server stays offline', () => vi.advanceTimersByTimeAsync(30_000)],
  ['the computer sleeps, so that no timer runs', async () => void vi.setSystemTime(Date.now() + 31_000)],
])('changes during a disconnection fail after 30 s and are never sent: %s', async (_why, pass) => {
  const { session, ws, http } = await openConnectedTab()
  await backend.stop()
  await until(() => ws.status === 'waiting')
  const clicks = [ws.call('chat.abort', { runId: 'one' }), http.post('/v1/agents', {})].map((response) =>
    response.catch((failure) => failure),
  )
  await pass()
  await backend.listen()
  ws.wake()
  for (const failure of await Promise.all(clicks)) {
    expect(failure).toMatchObject({ code: 'NETWORK_ERROR' })
    expect(failure).not.toBeInstanceOf(LostResponseError)
  }
  await until(() => session.getState().connected)
  await http.get('/v1/agents')
  expect(['chat.abort', 'POST /v1/agents'].flatMap((name) => backend.faults.requests(name))).toEqual([])
})

test('after the computer was asleep, a download is repeated, but not a read that may precede a change', async () => {
  const { ws, http } = await openConnectedTab()
  const names = ['account.status', 'GET /v1/agents']
  for (const name of names) backend.faults.hold(name, { times: 2 })
  const reads = [ws.call('account.status'), http.get('/v1/agents'), http.fetchBlob('/v1/agents')].map((response) =>
    response.catch(() => 'failed'),
  )
  const calls = () => names.flatMap((name) => backend.faults.requests(name))
  await until(() => calls().length === 3)
  vi.setSystemTime(Date.now() + 60_000)
  await backend.stop()
  await until(() => ws.status === 'waiting')
  await backend.listen()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await Promise.all(reads)).toEqual(['failed', 'failed', expect.any(Blob)])
  expect(calls()).toHaveLength(4)
})

test('events reach handlers by name and by "*", even if another handler throws', async () => {
  const { ws } = await openConnectedTab()
  const received: unknown[] = []
  vi.spyOn(console, 'error').mockImplementation(() => {})
  ws.on('chat', () => {
    throw new Error('broken handler')
  })
  const stop = ws.on('chat', (payload) => received.push(payload))
  ws.on('*', (event, payload) => received.push([event, payload]))
  backend.send('chat', { text: 'hi' })
  backend.send('agent.summoning', END.description)
  await until(() => received.length === 3)
  expect(received).toEqual([{ text: 'hi' }, ['chat', { text: 'hi' }], ['agent.summoning', 'end']])

  stop()
  backend.send('chat', {})
  await until(() => received.length === 4)
  expect(received[3]).toEqual(['chat', {}])
})

test('a lost connection rejects running calls and is restored, and the session keeps its workspace', async () => {
  const { session, ws } = await openConnectedTab('owner', 'lotus-coffee')
  const { role, tenantId, isOwner, tenantSelected } = session.getState()
  expect({ role, isOwner, tenantSelected }).toEqual({ role: 'owner', isOwner: true, tenantSelected: true })
  backend.faults.respond('chat.send', () => new Promise(() => {}))
  const open = expect(ws.call('chat.send')).rejects.toMatchObject({ code: 'UNAVAILABLE' })
  await until(() => backend.faults.requests('chat.send').length === 1)
  backend.dropSockets()
  await open
  expect(session.getState()).toMatchObject({ connected: false, tenantId, role, isOwner, tenantSelected })

  await vi.advanceTimersByTimeAsync(1000)
  await until(() => session.getState().connected)
  expect(session.getState()).toMatchObject({ tenantId, role, isOwner, tenantSelected })
})

test('retries with growing delays of at most 30 s, and never opens two sockets at once', async () => {
  const { ws } = await openConnectedTab()
  const sockets = vi.fn()
  const RealSocket = globalThis.WebSocket
  vi.stubGlobal(
    'WebSocket',
    class extends RealSocket {
      constructor(url: string) {
        super(url)
        sockets(Date.now())
      }
    },
  )
  await backend.stop()
  const started = Date.now()
  for (const seconds of [1, 2, 4, 8, 16, 30, 30]) {
    await until(() => ws.status === 'waiting')
    await vi.advanceTimersByTimeAsync(seconds * 1000)
  }
  expect(sockets.mock.calls.map(([at]) => (at - started) / 1000)).toEqual([1, 3, 7, 15, 31, 61, 91])

  await backend.listen()
  await until(() => ws.status === 'waiting')
  ws.wake()
  await until(() => ws.isConnected)
  vi.stubGlobal('WebSocket', RealSocket)
})

test('after three failed handshakes it retries every 30 s, and when the user clicks', async () => {
  const { session, ws } = await openConnectedTab()
  backend.faults.fail('connect', { code: 'UNAVAILABLE' })
  backend.dropSockets()
  for (const seconds of [1, 2, 4]) {
    await until(() => ws.status === 'waiting')
    await vi.advanceTimersByTimeAsync(seconds * 1000)
  }
  await until(() => ws.status === 'unreachable')
  const tries = connects()
  for (const more of [1, 2]) {
    await vi.advanceTimersByTimeAsync(29_000)
    expect(connects()).toBe(tries + more - 1)
    await vi.advanceTimersByTimeAsync(1000)
    await until(() => connects() === tries + more)
    await until(() => ws.status === 'unreachable')
  }
  ws.retry()
  await until(() => connects() === tries + 3)
  await until(() => ws.status === 'waiting')

  backend.faults.clear()
  await vi.advanceTimersByTimeAsync(1000)
  await until(() => session.getState().connected)
})

test('a reconnect renews an expired token, and signs out if that is rejected', async () => {
  const { session, ws } = await openConnectedTab()
  const { token } = session.getState()
  backend.accounts.expireTokens()
  backend.dropSockets()
  await until(() => ws.status === 'waiting')
  await vi.advanceTimersByTimeAsync(1000)
  await until(() => ws.isConnected)
  expect(session.getState().token).not.toBe(token)
  expect(backend.faults.requests('POST /v1/user-auth/refresh')).toHaveLength(1)

  backend.accounts.expireTokens()
  backend.accounts.logout(session.getState().refreshToken)
  backend.dropSockets()
  await until(() => ws.status === 'waiting')
  await vi.advanceTimersByTimeAsync(1000)
  await until(() => {
    vi.advanceTimersByTime(10)
    return session.getState().token === ''
  })
  expect(ws.status).toBe('idle')
})

test('ignores the result of a handshake if the user has signed out or changed', async () => {
  const { session, ws } = await openConnectedTab()
  backend.faults.respond('connect', () => new Promise((resolve) => setImmediate(resolve, { role: 'owner' })), {
    times: 1,
  })
  ws.connect()
  await until(() => connects() === 2)
  session.getState().clear()
  for (let turns = 0; turns < 50; turns += 1) await turn()
  expect(session.getState()).toMatchObject({ connected: false, role: '', userId: '' })
  expect(ws.status).toBe('idle')

  session.getState().signIn(credentialsOf(backend, 'viewer'))
  await until(() => session.getState().connected)
  expect(session.getState().role).toBe('viewer')
})

test('a device that must be approved shows its code, connects once it is approved and stores its id', async () => {
  const tab = openTab()
  const pending = { status: 'pending_pairing', pairing_code: 'K7QX', sender_id: 'device-1' }
  backend.faults.respond('connect', pending, { times: 2 })
  tab.session.getState().signIn(credentialsOf(backend, 'admin'))
  endings.push(tab.follow())
  await until(() => tab.session.getState().pairing !== null)
  expect(tab.session.getState()).toMatchObject({ connected: false, pairing: { code: 'K7QX', senderId: 'device-1' } })
  for (const tries of [2, 3]) {
    await vi.advanceTimersByTimeAsync(5000)
    await until(() => connects() === tries)
    await until(() => tab.ws.status !== 'connecting')
  }
  expect(backend.faults.requests('connect').at(-1)?.params).toMatchObject({ sender_id: 'device-1' })
  expect(tab.session.getState()).toMatchObject({ connected: true, pairing: null, senderID: 'device-1' })
})

test('reconnects when the user chooses another workspace', async () => {
  const tab = openTab()
  tab.session.getState().signIn(credentialsOf(backend, 'owner'))
  endings.push(tab.follow())
  await until(() => tab.session.getState().tenantsLoaded)
  expect(tab.session.getState()).toMatchObject({ tenantSelected: false, tenantId: '' })

  tab.session.getState().chooseTenant('river-books')
  expect(tab.session.getState()).toMatchObject({ connected: false, tenantId: '' })
  await until(() => tab.session.getState().connected)
  expect(tab.session.getState()).toMatchObject({ tenantName: 'River Books', tenantSlug: 'river-books' })
})

test('replaces a dead connection when the computer wakes up', async () => {
  // Responds to the handshake only, like a connection that has died without an event.
  const silent = new WebSocketServer({ port: 0, host: '127.0.0.1' })
  await new Promise((resolve) => silent.once('listening', resolve))
  let clients = 0
  silent.on('connection', (socket) => {
    clients += 1
    socket.once('message', (data) => {
      const payload = { role: 'admin', tenant_id: '1', tenant_name: 'A', tenant_slug: 'a' }
      socket.send(JSON.stringify({ type: 'res', id: JSON.parse(String(data)).id, ok: true, payload }))
    })
  })
  const { port } = silent.address() as { port: number }
  vi.stubGlobal('location', new URL(`http://127.0.0.1:${port}`))
  const tab = openTab()
  tab.session.getState().signIn(credentialsOf(backend))
  endings.push(tab.follow())
  await until(() => tab.ws.isConnected)

  vi.setSystemTime(Date.now() + 3_600_000)
  await vi.advanceTimersByTimeAsync(10_000)
  await until(() => clients === 2)
  vi.stubGlobal('location', new URL(backend.url))
  tab.ws.disconnect()
  silent.close()
})

test('a missing name of the workspace becomes an empty text', () => {
  const result = { role: 'owner', tenant_id: '1', tenant_slug: 'a', is_owner: true, is_platform_admin: false } as const
  expect(membershipOf(result).tenant.name).toBe('')
})
