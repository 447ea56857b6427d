import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { followConversation } from './conversation'
import type { ToFrame } from './protocol'

const KEY = 'tavelmir:webchat:test'
const settings = {
  request_timeout_seconds: 5,
  poll_interval_seconds: 60,
  reconnect_delay_seconds: 60,
  message_max_bytes: 12,
}

/** Returns the body, or the status of an error, for a request with this path and `Authorization` header. */
let respond: (path: string, token: string | null) => unknown
let emitted: ToFrame[]

beforeEach(() => {
  localStorage.clear()
  emitted = []
  vi.stubGlobal('fetch', async (url: string, { headers }: RequestInit) => {
    const path = url.replace('http://server/', '')
    if (path === 'config') return Response.json({ settings })
    const body = respond(path, new Headers(headers).get('authorization'))
    return typeof body === 'number' ? new Response('', { status: body }) : Response.json(body)
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
})

function follow() {
  return followConversation({
    apiUrl: 'http://server/',
    storageKey: KEY,
    lang: 'en',
    emit: (message) => emitted.push(message),
    onConfig: () => {},
    isPresent: () => true,
  })
}

const stored = () => JSON.parse(localStorage.getItem(KEY) ?? '{}')

it('uses the visitor that another tab has renewed, and loads their conversation from the start', async () => {
  localStorage.setItem(KEY, JSON.stringify({ token: 'old', cursor: '7', pending: [] }))
  const requests: string[] = []
  respond = (path, token) => {
    requests.push(`${path} ${token}`)
    if (token === 'Bearer old' && requests.length === 2) {
      localStorage.setItem(KEY, JSON.stringify({ token: 'new', cursor: '0', pending: [] }))
      return 401
    }
    return { messages: [{ id: token, role: 'visitor', content: 'Hello' }], cursor: 8 }
  }
  const { cycle } = follow()
  for (const _ of [1, 2, 3]) await cycle()
  expect(requests).toEqual([
    'messages?cursor=0 Bearer old',
    'messages?cursor=8 Bearer old',
    'messages?cursor=0 Bearer new',
  ])
  expect(stored()).toMatchObject({ token: 'new' })
  expect(emitted.at(-2)).toEqual({
    type: 'messages',
    data: [{ id: 'Bearer new', role: 'visitor', content: 'Hello' }],
  })
})

it('limits the length of a message in bytes', async () => {
  respond = (path) => (path === 'visitors' ? { token: 'one' } : path === 'messages' ? 503 : { cursor: 0 })
  const { cycle, send } = follow()
  await cycle()
  await send(' gạo ạạ ')
  await send('gạo ạạa')
  expect(stored().pending.map(({ content }: { content: string }) => content)).toEqual(['gạo ạạ'])
})
