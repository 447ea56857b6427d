import { once } from 'node:events'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Workspace } from './area'
import { agents } from './areas/agents'
import { approvals } from './areas/approvals'
import { billing } from './areas/billing'
import { chat } from './areas/chat'
import { cron } from './areas/cron'
import { knowledge } from './areas/knowledge'
import { products } from './areas/products'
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

async function request(route: string, body?: object) {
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

/** Opens the shop's web chat. The returned function sends a message and returns the whole conversation. */
async function visit(host = '127.0.0.1') {
  const address = `${backend.url.replace('127.0.0.1', host)}/public/webchat/${LOTUS_WEBSITE}`
  const { token } = await (await fetch(`${address}/visitors`, { method: 'POST' })).json()
  const by = { authorization: `Bearer ${token}`, 'content-type': 'application/json' }
  return async (content: string) => {
    const body = JSON.stringify({ client_message_id: content, content })
    await fetch(`${address}/messages`, { method: 'POST', headers: by, body })
    return (await fetch(`${address}/messages`, { headers: by })).json()
  }
}

it('rejects an upload that would replace a different file', async () => {
  const upload = async (text: string, folder = '') => {
    const { status } = await request(`POST /v1/storage/files?path=${folder}`, formOf('menu.txt', text))
    return status
  }
  expect(await upload('tea')).toBe(200)
  expect(await upload('coffee')).toBe(409)
  // As after a lost response.
  expect(await upload('tea')).toBe(200)
  expect(await upload('coffee', 'reports')).toBe(200)
  expect(await request('GET /v1/storage/files/menu.txt')).toMatchObject({ content: 'tea' })
})

it.each([
  ['application/vnd.ms-excel', 'Trà sen is served cold, with lotus seeds.', 'tra sen seeds'],
  ['text/csv', Buffer.from('Café is served cold, with lotus seeds.', 'latin1'), 'cafe seeds'],
])('finds an uploaded document of type %s by the words in its text', async (type, text, query) => {
  const { uuid } = await request('POST /v1/media/upload', formOf('menu.csv', text, type))
  const input = { scope: 'shared', source_kind: 'attachment', title: 'Menu', media_ref_id: uuid }
  const { id } = await request('POST /v1/knowledge/sources', input)
  const { sources, chunks } = await request('POST /v1/knowledge/search', { query })
  expect(sources).toEqual([expect.objectContaining({ id })])
  expect(chunks[0].chunk.content).toContain('served cold')
})

it('no longer finds a document by its old text after a picture has replaced it', async () => {
  backend.stateOf(knowledge).stepMs = 0
  const upload = async (...file: Parameters<typeof formOf>) =>
    (await request('POST /v1/media/upload', formOf(...file))).uuid
  const input = { scope: 'shared', source_kind: 'attachment', title: 'Menu' }
  const text = await upload('menu.txt', 'Served with zebra beans')
  const { id, current_version_id } = await request('POST /v1/knowledge/sources', { ...input, media_ref_id: text })
  const find = async () => (await request('POST /v1/knowledge/search', { query: 'zebra' })).sources.length
  expect(await find()).toBe(1)
  const media_ref_id = await upload('menu.png', 'PNG', 'image/png')
  const next = { ...input, media_ref_id, expected_current_version_id: current_version_id }
  await request(`POST /v1/knowledge/sources/${id}/versions`, next)
  await request(`GET /v1/knowledge/sources/${id}`)
  expect(await find()).toBe(0)
})

it('updates products when their list is imported again, in any order of its rows', async () => {
  const bringIn = async (...rows: string[]) => {
    const file = formOf('menu.csv', ['SKU,Name,Size,Price', ...rows].join('\n'))
    const { operation_id, sheets } = await request('POST /v1/product-catalog/import/preview', file)
    const [{ id: sheet_id, mapping }] = sheets
    const path = `/v1/product-catalog/import/${operation_id}`
    await request(`POST ${path}/confirm`, {
      proposal_revision: 1,
      sheets: [{ sheet_id, target_mode: 'upsert', mapping }],
    })
    await expect.poll(async () => (await request(`GET ${path}`)).status).toBe('completed')
    const found = backend.stateOf(products).products.filter(({ sku }) => sku === 'TIN')
    return found.map(({ variants }) => variants.map(({ price_minor }) => price_minor))
  }
  expect(await bringIn('TIN,Tin,,40', 'TIN,Tin,S,50', 'TIN,Tin,L,60')).toEqual([[40, 50, 60]])
  expect(await bringIn('TIN,Tin,,41', 'TIN,Tin,S,51', 'TIN,Tin,L,61')).toEqual([[41, 51, 61]])
  expect(await bringIn('TIN,Tin,L,62', 'TIN,Tin,,42')).toEqual([[42, 51, 62]])
})

it('removes the jobs, conversations and approvals of a deleted assistant, and ends its runs', async () => {
  const [gone] = backend.stateOf(agents).agents.filter(({ id }) => id === 'agent-reports')
  const { conversations } = backend.stateOf(chat)
  const left = () => [
    backend.stateOf(cron).jobs.filter(({ job }) => job.agentId === gone?.id).length,
    [...conversations.values()].filter(({ agentKey }) => agentKey === gone?.agent_key).length,
    backend.stateOf(approvals).pending.filter(({ agentId }) => agentId === gone?.agent_key).length,
  ]
  expect(left().every(Boolean)).toBe(true)
  expect(await request('DELETE /v1/agents/agent-reports')).toMatchObject({ status: 204 })
  expect(left()).toEqual([0, 0, 0])
  await request('DELETE /v1/agents/agent-operations')
  expect(await request('GET /v1/traces?status=running')).toMatchObject({ total: 0 })
})

it('deletes the customer conversations of an assistant, and starts a new one when the customer writes again', async () => {
  const answeredBy = async (name: string) => {
    const { conversations } = await request('GET /v1/customer-inbox/conversations?limit=500')
    return conversations.filter(({ agent_name }: { agent_name?: string }) => agent_name === name)
  }
  const { display_name: name } = await request('GET /v1/agents/agent-club')
  await request(`PUT /v1/channels/instances/${LOTUS_WEBSITE}`, { agent_id: 'agent-club' })
  const write = await visit()
  await write('Are you open?')
  expect((await answeredBy(name)).length).toBeGreaterThan(1)
  await request('DELETE /v1/agents/agent-club')
  expect(await answeredBy(name)).toEqual([])
  expect(await write('Hello?')).toMatchObject({ messages: [{ content: 'Hello?' }] })
  const { conversations } = await request('GET /v1/customer-inbox/conversations?search=Hello%3F')
  expect(conversations).toHaveLength(1)
})

it('sends file URLs with the host name that the visitor uses', async () => {
  const write = await visit('localhost')
  await write('The menu, please')
  const { uuid } = await request('POST /v1/media/upload', formOf('menu.txt', 'tea'))
  const { conversations } = await request('GET /v1/customer-inbox/conversations?search=The%20menu')
  await request(`POST /v1/customer-inbox/conversations/${conversations[0].id}/reply`, { media_ids: [uuid] })
  const { messages } = await write('Thank you')
  expect(messages.at(-2).content).toMatch(/^menu.txt: http:\/\/localhost:/)
})

it('lets only the invited user accept an invitation', async () => {
  const token = await invite('Mai@Example.com', 'viewer')
  expect(await request('POST /v1/user-auth/invitations/accept', { token })).toMatchObject({ status: 412 })
  signIn('mai@example.com')
  expect(await request('POST /v1/user-auth/invitations/accept', { token })).toMatchObject({ status: 200 })
})

it('lets only owners invite owners', async () => {
  const path = `POST /v1/tenants/${backend.accounts.first.id}/invitations`
  const invitation = { email: 'mai@example.com', role: 'owner' }
  expect(await request(path, invitation)).toMatchObject({ status: 200 })
  signIn('admin@example.com')
  expect(await request(path, invitation)).toMatchObject({ status: 403 })
  expect(await request(path, { ...invitation, role: 'boss' })).toMatchObject({ status: 400 })
  expect(await request(path, { ...invitation, role: 'admin' })).toMatchObject({ status: 200 })
})

it('still shows the name of a removed member, and restores no access when they are invited again', async () => {
  const user_id = 'user-operator'
  const access = async () => {
    const { grants } = await call('agents.access.list', { agentId: 'agent-care' })
    const { permissions } = await call('config.permissions.list', { agentId: 'agent-operations' })
    return [...grants, ...permissions].filter((one) => [one.user_id, one.userId].includes(user_id))
  }
  expect(await access()).toHaveLength(2)
  await call('tenants.users.remove', { user_id })
  const { contacts } = await request(`GET /v1/contacts/resolve?ids=${user_id}`)
  expect(contacts[user_id]).toMatchObject({ display_name: 'Oscar Operator' })

  const token = await invite('Operator@example.com', 'viewer')
  signIn('operator@example.com')
  expect(await request('POST /v1/user-auth/invitations/accept', { token })).toMatchObject({ status: 200 })
  signIn('owner@example.com')
  expect(await access()).toEqual([])
  const { users } = await call('tenants.users.list', {})
  expect(users).toContainEqual(expect.objectContaining({ user_id, role: 'viewer' }))
})

async function invite(email: string, role: string) {
  await request(`POST /v1/tenants/${backend.accounts.first.id}/invitations`, { email, role })
  return [...backend.accounts.invitations.keys()].at(-1)
}

it('returns no orders for a new customer', async () => {
  const { customer } = await request('POST /v1/customers', { display_name: 'Hoa' })
  expect(await request(`GET /v1/customers/${customer.id}/orders`)).toMatchObject({ orders: [] })
})

it('unassigns the conversations of a removed member', async () => {
  const assignees = async () => {
    const { conversations } = await request('GET /v1/customer-inbox/conversations')
    return conversations.map(({ assigneeUserId }: { assigneeUserId?: string }) => assigneeUserId)
  }
  expect(await assignees()).toContain('user-operator')
  await call('tenants.users.remove', { user_id: 'user-operator' })
  expect(await assignees()).not.toContain('user-operator')
})

it('includes a new conversation in the overview, the usage and the wallet', async () => {
  const workspace = backend.accounts.workspaces.find(({ slug }) => slug === 'river-books')
  headers['x-tavelmir-tenant-id'] = workspace?.slug ?? ''
  backend.stateOf(chat, workspace).pace = 0
  const [{ agent_key }] = (await request('GET /v1/agents')).agents
  const { balance_micro_vnd: balance } = await call('workspace.wallet.get', {}, workspace)
  const from = new Date().toISOString()
  await call('chat.send', { sessionKey: `agent:${agent_key}:ws:direct:new`, message: 'hello' }, workspace)
  const today = () => call('quota.usage', {}, workspace)
  await expect.poll(today).toMatchObject({ requestsToday: 1, uniqueUsersToday: 1 })

  const { current } = await request(`GET /v1/usage/summary?from=${from}&to=${new Date().toISOString()}`)
  expect(current).toMatchObject({ requests: 1, cost: (await today()).costToday })
  const [charge] = (await call('workspace.wallet.ledger', {}, workspace)).entries
  // The prices of the selected AI model, in VNĐ per million tokens.
  const { prompt_tokens, completion_tokens } = charge.call
  expect(prompt_tokens).toBeGreaterThan(0)
  expect(charge.delta_micro_vnd).toBe(-(prompt_tokens * 78_000 + completion_tokens * 312_000))
  expect(await call('workspace.wallet.get', {}, workspace)).toMatchObject({
    balance_micro_vnd: balance + charge.delta_micro_vnd,
    daily_spent_micro_vnd: -charge.delta_micro_vnd,
  })
})

it('assigns a conversation to the member who replies, and to the staff if no assistant answers', async () => {
  const path = '/v1/customer-inbox/conversations'
  const wedding = async () => (await request(`GET ${path}/talk-wedding/messages`)).conversation
  await request(`POST ${path}/talk-wedding/reply`, { content: 'With pleasure' })
  expect(await wedding()).toMatchObject({ handling_mode: 'human', assigneeUserId: 'user-owner' })
  await request(`POST ${path}/talk-wedding/return-to-ai`)
  const { channel_instance_id, handling_mode } = await wedding()
  expect(handling_mode).toBe('ai')
  await request(`PUT /v1/channels/instances/${channel_instance_id}`, { config: { ai_auto_reply: false } })
  expect(await wedding()).toMatchObject({ handling_mode: 'human' })
  expect((await request(`GET ${path}?handling_mode=ai&channel_instance_id=${channel_instance_id}`)).total).toBe(0)
  // The staff handles it already, so a reply doesn't take it from a colleague.
  await request(`POST ${path}/talk-wedding/assign`, { user_id: 'user-operator' })
  await request(`POST ${path}/talk-wedding/reply`, { content: 'Here is our price list' })
  expect(await wedding()).toMatchObject({ assigneeUserId: 'user-operator' })
})

it('applies the conversation type and the search to the unread counter of the inbox, but not the tabs', async () => {
  const unread = async (query: string) => (await request(`GET /v1/customer-inbox/conversations?${query}`)).unread_total
  const all = await unread('')
  expect(await unread('handling_mode=human&assignee=me')).toBe(all)
  expect(await unread('peer_kind=group')).toBe(1)
  expect(await unread('search=no%20such%20words')).toBe(0)
  expect(all).toBeGreaterThan(1)
})

it('creates a purchased workspace without data, with its buyer and the plan that was paid', async () => {
  const order = { type: 'workspace_purchase', workspace_name: 'Mây', plan_code: 'pro', period: 'monthly' }
  signIn('admin@example.com')
  await request('POST /v1/billing/orders', order)
  Object.assign(backend.stateOf(billing).payments[0] ?? {}, { created_at: new Date(0).toISOString() })
  signIn('owner@example.com')
  await request('GET /v1/billing/orders')
  signIn('admin@example.com')
  const workspace = backend.accounts.workspaces.at(-1)
  headers['x-tavelmir-tenant-id'] = workspace?.slug ?? ''
  expect(await request('GET /v1/agents')).toMatchObject({ agents: [] })
  expect(await request('GET /v1/tts/config')).toMatchObject({ provider: '' })
  const { id: agentId } = await request('POST /v1/agents', { agent_key: 'may' })
  expect(await call('agents.access.list', { agentId }, workspace)).toEqual({ grants: [] })
  expect(await request('GET /v1/billing/subscription')).toMatchObject({ subscription: { plan_code: 'pro' } })
  expect((await request('GET /v1/users/search?q=')).results).toEqual([expect.objectContaining({ id: 'user-admin' })])
  expect(await call('agents.workspace.list', { agentId: 'may' }, workspace)).toEqual({ files: [] })
})
