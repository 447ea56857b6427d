import { once } from 'node:events'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Workspace } from './area'
import { agents } from './areas/agents'
import { approvals } from './areas/approvals'
import { billing } from './areas/billing'
import { chat } from './areas/chat'
import { cron } from './areas/cron'
import { LOTUS_WEBSITE } from './samples/channels'
import { LocalBackend } from './server'

let backend: LocalBackend
let headers: Record<string, string>

beforeEach(async () => {
  backend = await LocalBackend.start()
  signIn('owner@example.com')
})
afterEach(() => backend.stop())

function signIn(email: string) {
  headers = { authorization: `Bearer ${backend.accounts.login(email, 'demo').access_token}` }
}

async function ask(route: string, body?: object) {
  const [method, path] = route.split(' ')
  const isForm = body instanceof FormData
  const response = await fetch(backend.url + path, {
    method,
    headers: isForm ? headers : { ...headers, 'content-type': 'application/json' },
    body: isForm ? body : body && JSON.stringify(body),
  })
  return { status: response.status, ...(await response.json().catch(() => ({}))) }
}

/** Calls a gateway method in one workspace. */
async function call(name: string, input: object, workspace?: Workspace) {
  const socket = new WebSocket(`${backend.url.replace('http', 'ws')}/ws`)
  await once(socket, 'open')
  const send = async (method: string, params: object) => {
    socket.send(JSON.stringify({ type: 'req', id: method, method, params }))
    const [answer] = await once(socket, 'message')
    return JSON.parse(String(answer)).payload
  }
  await send('connect', { token: headers.authorization?.slice(7), tenant_id: workspace?.id })
  return send(name, input)
}

function formOf(name: string, text: BlobPart, type = 'text/plain') {
  const form = new FormData()
  form.set('file', new File([text], name, { type }))
  return form
}

it('never replaces a stored file by an upload of its name', async () => {
  const upload = async (text: string, folder = '') => {
    const { status } = await ask(`POST /v1/storage/files?path=${folder}`, formOf('menu.txt', text))
    return status
  }
  expect(await upload('tea')).toBe(200)
  expect(await upload('coffee')).toBe(409)
  // As after a lost answer.
  expect(await upload('tea')).toBe(200)
  expect(await upload('coffee', 'reports')).toBe(200)
  expect(await ask('GET /v1/storage/files/menu.txt')).toMatchObject({ content: 'tea' })
})

it.each([
  ['application/vnd.ms-excel', 'Trà sen is served cold, with lotus seeds.', 'tra sen seeds'],
  ['text/csv', Buffer.from('Café is served cold, with lotus seeds.', 'latin1'), 'served seeds'],
])('finds an uploaded document of type %s by words that stand in it', async (type, text, query) => {
  const { uuid } = await ask('POST /v1/media/upload', formOf('menu.csv', text, type))
  const input = { scope: 'shared', source_kind: 'attachment', title: 'Menu', media_ref_id: uuid }
  const { id } = await ask('POST /v1/knowledge/sources', input)
  const { sources, chunks } = await ask('POST /v1/knowledge/search', { query })
  expect(sources).toEqual([expect.objectContaining({ id })])
  expect(chunks[0].chunk.content).toContain('served cold')
})

it('lets nothing of a deleted assistant go on', async () => {
  const [gone] = backend.stateOf(agents).agents.filter(({ id }) => id === 'agent-reports')
  const { conversations } = backend.stateOf(chat)
  const left = () => [
    backend.stateOf(cron).jobs.filter(({ job }) => job.agentId === gone?.id).length,
    [...conversations.values()].filter(({ agentKey }) => agentKey === gone?.agent_key).length,
    backend.stateOf(approvals).pending.filter(({ agentId }) => agentId === gone?.agent_key).length,
  ]
  expect(left().every(Boolean)).toBe(true)
  expect(await ask('DELETE /v1/agents/agent-reports')).toMatchObject({ status: 204 })
  expect(left()).toEqual([0, 0, 0])
  await ask('DELETE /v1/agents/agent-operations')
  expect(await ask('GET /v1/traces?status=running')).toMatchObject({ total: 0 })
})

it('gives the address of what a visitor is sent by the name under which she reaches it', async () => {
  const visitor = `${backend.url.replace('127.0.0.1', 'localhost')}/public/webchat/${LOTUS_WEBSITE}`
  const { token } = await (await fetch(`${visitor}/visitors`, { method: 'POST' })).json()
  const by = { authorization: `Bearer ${token}`, 'content-type': 'application/json' }
  const body = JSON.stringify({ client_message_id: '1', content: 'The menu, please' })
  await fetch(`${visitor}/messages`, { method: 'POST', headers: by, body })
  const { uuid } = await ask('POST /v1/media/upload', formOf('menu.txt', 'tea'))
  const { conversations } = await ask('GET /v1/customer-inbox/conversations?search=The%20menu')
  await ask(`POST /v1/customer-inbox/conversations/${conversations[0].id}/reply`, { media_ids: [uuid] })
  const { messages } = await (await fetch(`${visitor}/messages`, { headers: by })).json()
  expect(messages.at(-1).content).toMatch(/^menu.txt: http:\/\/localhost:/)
})

it('keeps an invitation for the one whom it is for', async () => {
  await ask(`POST /v1/tenants/${backend.accounts.first.id}/invitations`, { email: 'mai@example.com', role: 'viewer' })
  const [token] = [...backend.accounts.invitations.keys()].slice(-1)
  expect(await ask('POST /v1/user-auth/invitations/accept', { token })).toMatchObject({ status: 412 })
  headers = { authorization: `Bearer ${backend.accounts.login('mai@example.com', 'demo').access_token}` }
  expect(await ask('POST /v1/user-auth/invitations/accept', { token })).toMatchObject({ status: 200 })
})

it('has no orders of a customer who is new', async () => {
  const { customer } = await ask('POST /v1/customers', { display_name: 'Hoa' })
  expect(await ask(`GET /v1/customers/${customer.id}/orders`)).toMatchObject({ orders: [] })
})

it('leaves no conversation to somebody who was removed', async () => {
  const assignees = async () => {
    const { conversations } = await ask('GET /v1/customer-inbox/conversations')
    return conversations.map(({ assigneeUserId }: { assigneeUserId?: string }) => assigneeUserId)
  }
  expect(await assignees()).toContain('user-operator')
  await call('tenants.users.remove', { user_id: 'user-operator' })
  expect(await assignees()).not.toContain('user-operator')
})

it('counts as unread in the inbox only what the chosen kind and search leave', async () => {
  const unread = async (query: string) => (await ask(`GET /v1/customer-inbox/conversations?${query}`)).unread_total
  const all = await unread('')
  expect(await unread('handling_mode=human&assignee=me')).toBe(all)
  expect(await unread('peer_kind=group')).toBe(1)
  expect(await unread('search=no%20such%20words')).toBe(0)
  expect(all).toBeGreaterThan(1)
})

it('opens a bought workspace empty, with its buyer and the plan that was paid for', async () => {
  const order = { type: 'workspace_purchase', workspace_name: 'Mây', plan_code: 'pro', period: 'monthly' }
  signIn('admin@example.com')
  await ask('POST /v1/billing/orders', order)
  Object.assign(backend.stateOf(billing).payments[0] ?? {}, { created_at: new Date(0).toISOString() })
  signIn('owner@example.com')
  await ask('GET /v1/billing/orders')
  signIn('admin@example.com')
  const workspace = backend.accounts.workspaces.at(-1)
  headers['x-tavelmir-tenant-id'] = workspace?.slug ?? ''
  expect(await ask('GET /v1/agents')).toMatchObject({ agents: [] })
  expect(await ask('GET /v1/tts/config')).toMatchObject({ provider: '' })
  const { id: agentId } = await ask('POST /v1/agents', { agent_key: 'may' })
  expect(await call('agents.access.list', { agentId }, workspace)).toEqual({ grants: [] })
  expect(await ask('GET /v1/billing/subscription')).toMatchObject({ subscription: { plan_code: 'pro' } })
  expect((await ask('GET /v1/users/search?q=')).results).toEqual([expect.objectContaining({ id: 'user-admin' })])
  expect(await call('agents.workspace.list', { agentId: 'may' }, workspace)).toEqual({ files: [] })
})
