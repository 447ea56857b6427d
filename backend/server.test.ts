import { get } from 'node:http'
import { connect } from 'node:net'
import { hostname } from 'node:os'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Area } from './area'
import { agents } from './areas/agents'
import { loadAreas } from './load-areas'
import { LocalBackend } from './server'

let backend: LocalBackend
let areas: Area<unknown>[]

beforeEach(async () => {
  areas = await loadAreas()
  backend = await LocalBackend.start()
})
afterEach(() => backend.stop())

type Account = 'owner' | 'viewer'
const tokenOf = (account: Account) => backend.accounts.login(`${account}@example.com`, 'demo').access_token

/** All routes except those for visitors of customers' sites, who never sign in. */
function routesForMembers() {
  const all = areas.flatMap((area) => Object.keys(area.routes ?? {}))
  return all.filter((name) => !/ \/(public\/webchat|webchat-frame|sample-shop)/.test(name))
}

async function request(name: string, { as, workspace = '', body = '{}' }: Partial<Record<string, string>> = {}) {
  const [method = '', path = ''] = name.split(' ')
  const response = await fetch(`${backend.url}${path.replace(/[:*]\w+/g, 'unknown')}`, {
    method,
    headers: {
      'content-type': 'application/json',
      ...(as && { authorization: `Bearer ${tokenOf(as as Account)}` }),
      ...(workspace && { 'x-tavelmir-tenant-id': workspace }),
    },
    ...(method !== 'GET' && { body }),
  })
  const answer = await response.json().catch(() => undefined)
  return { status: response.status, code: answer?.error?.code, answer }
}

/** Opens a gateway connection. `call` resolves with the error code, or with "ok". */
async function gateway(as?: Account) {
  const socket = new WebSocket(`${backend.url.replace('http', 'ws')}/ws`)
  await new Promise((resolve) => socket.once('open', resolve))
  const call = (method: string, params: unknown) =>
    new Promise<string>((resolve) => {
      socket.once('message', (data) => resolve(JSON.parse(String(data)).error?.code ?? 'ok'))
      socket.send(JSON.stringify({ type: 'req', id: '1', method, params }))
    })
  if (as) await call('connect', { token: tokenOf(as) })
  return { socket, call }
}

it('requires a sign-in for everything but a few open routes', async () => {
  const open = [
    'POST /v1/user-auth/login',
    'GET /v1/media/proxy/:id',
    'GET /v1/files/*path',
    'GET /v1/integrations/composio/callback',
  ]
  for (const name of routesForMembers())
    if (!open.includes(name)) expect.soft((await request(name)).code, name).toBe('UNAUTHORIZED')
  const { call } = await gateway()
  for (const name of areas.flatMap((area) => Object.keys({ ...area.reads, ...area.writes })))
    expect.soft(await call(name, {}), name).toBe('UNAUTHORIZED')
})

it('lets viewers only change their own data, write customer notes and restore products', async () => {
  const routes = routesForMembers().filter((name) => !name.startsWith('GET '))
  const allowed: string[] = []
  for (const name of routes) if ((await request(name, { as: 'viewer' })).code !== 'FORBIDDEN') allowed.push(name)
  const { call } = await gateway('viewer')
  const params = { sessionKey: 'agent:lotus-care:zalo:1', key: 'agent:lotus-care:zalo:1', taskId: 'unknown' }
  for (const name of areas.flatMap((area) => Object.keys(area.writes ?? {})))
    if ((await call(name, params)) !== 'FORBIDDEN') allowed.push(name)
  expect(allowed.sort()).toEqual([
    'DELETE /v1/integrations/composio/connections/:toolkit',
    'POST /v1/agents/:id/episodic/search',
    'POST /v1/agents/:id/memory/search',
    'POST /v1/ai-data/datasets/:id/export.csv',
    'POST /v1/ai-data/datasets/:id/query',
    'POST /v1/customers/:id/notes',
    'POST /v1/integrations/composio/connections/:toolkit/connect',
    'POST /v1/knowledge/search',
    'POST /v1/me/api-keys',
    'POST /v1/me/api-keys/:id/revoke',
    'POST /v1/media/upload',
    'POST /v1/product-catalog/products/:id/restore',
    'POST /v1/product-catalog/products/bulk-restore',
    'POST /v1/product-catalog/test-query',
  ])
})

it('keeps running after malformed requests', async () => {
  const raw = (text: string) =>
    new Promise<string>((resolve) => {
      const socket = connect(Number(new URL(backend.url).port), '127.0.0.1', () => socket.end(text))
      let answer = ''
      socket.on('data', (data) => (answer += data))
      socket.on('close', () => resolve(answer.split('\r\n')[0] ?? ''))
      socket.on('error', () => resolve('closed'))
    })
  for (const path of ['//', '/%', '/v1/agents/%ff', '/v1/media/proxy/%E0%A4%A', '/v1/files/../../etc/passwd?ft=x'])
    expect
      .soft(await raw(`GET ${path} HTTP/1.1\r\nhost: localhost\r\nconnection: close\r\n\r\n`), path)
      .toMatch(/ 40[034] /)
  for (const body of ['{', '[1]', '"text"', 'null'])
    expect.soft(await request('POST /v1/agents', { as: 'owner', body }), body).toMatchObject({ status: 400 })
  await raw('POST /v1/media/upload HTTP/1.1\r\nhost: localhost\r\ncontent-length: 1000\r\n\r\nthe rest never comes')

  const { socket, call } = await gateway('owner')
  for (const frame of ['{', 'null', '[]', '{}', '{"method":7,"params":7}', Buffer.from([255, 0])]) socket.send(frame)
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(await call('agents.list', {})).toBe('ok')
})

it('returns no data of another workspace', async () => {
  const { answer } = await request('GET /v1/agents', { as: 'owner', workspace: 'lotus-coffee' })
  const path = `GET /v1/agents/${answer.agents[0].id}`
  expect(await request(path, { as: 'owner', workspace: 'lotus-coffee' })).toMatchObject({ status: 200 })
  expect(await request(path, { as: 'owner', workspace: 'river-books' })).toMatchObject({ code: 'NOT_FOUND' })
  expect(await request(path, { as: 'viewer', workspace: 'river-books' })).toMatchObject({
    code: 'TENANT_ACCESS_REVOKED',
  })
})

it('accepts only requests to its own host names, and WebSockets only from its own pages', async () => {
  const { port } = new URL(backend.url)
  const statusFor = (host: string, url = backend.url) =>
    new Promise<number | undefined>((resolve, reject) => {
      get(url, { headers: { host } }, (response) => resolve(response.resume().statusCode)).on('error', reject)
    })
  for (const name of ['127.0.0.1', 'localhost', '[::1]'])
    expect.soft(await statusFor(`${name}:${port}`), name).toBe(404)
  for (const name of ['evil.example', 'localhost.evil.example', '192.168.1.9'])
    expect.soft(await statusFor(`${name}:${port}`), name).toBe(403)

  const open = await LocalBackend.start({ host: '0.0.0.0' })
  const address = `http://127.0.0.1:${new URL(open.url).port}`
  for (const name of ['localhost', '192.168.1.9', hostname()])
    expect.soft(await statusFor(name, address), name).toBe(404)
  expect(await statusFor('evil.example', address)).toBe(403)
  await open.stop()

  const connects = (origin?: string) =>
    new Promise<boolean>((resolve) => {
      const socket = new WebSocket(`${backend.url.replace('http', 'ws')}/ws`, { origin })
      socket.on('open', () => resolve(true)).on('error', () => resolve(false))
    })
  expect(await connects()).toBe(true)
  expect(await connects(backend.url)).toBe(true)
  for (const origin of ['http://evil.example', 'null', `http://localhost:${Number(port) + 1}`])
    expect.soft(await connects(origin), origin).toBe(false)
})

it('rejects a body that is too large, even without a Content-Length', async () => {
  const small = await LocalBackend.start({ maxBodyBytes: 100_000 })
  const authorization = `Bearer ${tokenOf('owner')}`
  const send = async (path: string, body: BodyInit, type?: string) => {
    const headers = { authorization, ...(type && { 'content-type': type }) }
    return (await fetch(`${small.url}${path}`, { method: 'POST', headers, body, duplex: 'half' } as RequestInit)).status
  }
  // Streams are sent without a `Content-Length`.
  const text = (length: number) => new Blob([JSON.stringify({ name: 'x'.repeat(length) })]).stream()
  expect(await send('/v1/knowledge/search', text(200_000), 'application/json')).toBe(413)
  expect(await send('/v1/knowledge/search', text(20_000), 'application/json')).toBe(200)
  const form = new FormData()
  form.set('file', new Blob(['x'.repeat(200_000)]), 'x.txt')
  expect(await send('/v1/media/upload', form)).toBe(413)
  await small.stop()
})

it('holds back a response with the data of its request time, while later responses are sent', async () => {
  const release = backend.faults.hold('GET /v1/agents', { times: 1 })
  const list = async () => (await request('GET /v1/agents', { as: 'owner' })).answer.agents.length
  let isHere = false
  const late = list().finally(() => {
    isHere = true
  })
  await expect.poll(() => backend.faults.requests('GET /v1/agents')).toHaveLength(1)
  const before = await list()
  backend.stateOf(agents).agents.pop()
  expect(await list()).toBe(before - 1)
  expect(isHere).toBe(false)
  await release()
  expect(await late).toBe(before)
})

it('shares no sample data with other backends', async () => {
  const other = await LocalBackend.start()
  await other.stop()
  const shared = areas.filter((area) => {
    const records = recordsIn(other.stateOf(area))
    return [...recordsIn(backend.stateOf(area))].some((record) => records.has(record))
  })
  expect(shared.map(({ name }) => name)).toEqual([])
})

/** Collects all mutable objects in a value. */
function recordsIn(value: unknown, found = new Set<unknown>()): Set<unknown> {
  const isRecord = typeof value === 'object' && value && !(value instanceof Promise || ArrayBuffer.isView(value))
  if (!isRecord || found.has(value)) return found
  found.add(value)
  for (const one of value instanceof Map ? value.values() : Object.values(value)) recordsIn(one, found)
  return found
}
