import { afterEach, beforeEach, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import { chat } from './areas/chat'
import { loadAreas } from './load-areas'
import { customerId } from './samples/customers'
import { LocalBackend } from './server'

type Params = Record<string, unknown>

/** Requests of the dashboard, each with one field of every kind. "#" is replaced by a unique number. */
const REQUESTS: [name: string, params: Params][] = [
  [
    'POST /v1/customers',
    {
      display_name: 'Hoa',
      phone: '0902',
      emails: [{ value: 'hoa@example.com', is_default: true }],
      shipping_addresses: [{ recipient_name: 'Hoa', address: '7 Trần Phú', is_default: true }],
      tags: ['vip'],
      retail_details: { is_block: false, level_name: 'Gold' },
    },
  ],
  [
    `PUT /v1/customers/${customerId(0)}`,
    { display_name: 'Hoa', phones: [{ value: '0902', is_default: true }], tags: ['vip'] },
  ],
  [`POST /v1/customers/${customerId(0)}/notes`, { body: 'Likes oat milk' }],
  [
    'PUT /v1/agents/agent-care',
    { display_name: 'Care', tools_config: { allow: ['datetime'] }, budget_monthly_cents: 8 },
  ],
  ['POST /v1/agents', { agent_key: 'hr-#', display_name: 'HR', emoji: '🧑‍💼', tools_config: { allow: ['datetime'] } }],
  [
    'POST /v1/channels/instances',
    {
      name: 'shop-#',
      display_name: 'Shop 77',
      channel_type: 'webchat',
      config: { allowed_origins: ['https://shop.example'], max_chat_bubbles: 3 },
      credentials: { page_id: '77' },
    },
  ],
  [
    'PUT /v1/channels/instances/channel-lotus-club',
    { display_name: 'Club', config: { history_limit: 5 }, enabled: true },
  ],
  [
    'POST /v1/channels/instances/channel-lotus-club/writers',
    { group_id: 'group:telegram:-1001482236', user_id: '#', display_name: 'An', username: 'an' },
  ],
  [
    'POST /v1/customer-care/campaigns',
    { name: 'Price follow-up', steps: [{ messageType: 'static', delaySeconds: 60, content: 'Hello' }] },
  ],
  [
    'POST /v1/cli-credentials',
    { binary_name: 'gh-#', deny_args: ['auth'], timeout_seconds: 30, env: { GH_TOKEN: 'x' } },
  ],
  [
    'POST /v1/product-catalog/products',
    { sku: 'TEA-#', name: 'Tea', aliases: ['Trà'], retail_details: { tags: ['new'] } },
  ],
  [
    'POST /v1/product-catalog/products/cf-dua/variants',
    { variant_sku: 'TEA-#-L', price_minor: 5000, currency: 'VND', status: 'active', retail_details: { weight: 300 } },
  ],
  [
    'POST /v1/product-catalog/products/cf-dua/options',
    { key: 'mood-#', label: 'Mood', kind: 'custom', values: [{ value: 'calm', display_value: 'Calm', sort_order: 0 }] },
  ],
  [
    'POST /v1/orders',
    {
      customer_id: customerId(0),
      recipient: { recipient_name: 'Mai' },
      items: [{ product_id: 'cf-suada', variant_id: 'cf-suada-default', quantity: 1, unit_price: 39_000, discount: 0 }],
      status: 'new',
      notes: 'Ring twice',
    },
  ],
  [
    'POST /v1/ai-data/datasets',
    { slug: 'sales-#', name: 'Sales', fields: [{ key: 'day', name: 'Day', type: 'text' }] },
  ],
  ['PUT /v1/ai-data/settings', { max_datasets_per_team: 90 }],
  ['POST /v1/knowledge/sources', { scope: 'shared', source_kind: 'text', title: 'Menu #', content: 'Tea' }],
  ['PUT /v1/skills/skill-returns', { name: 'Returns', description: 'When money goes back', tags: ['money'] }],
  ['POST /v1/tts/config', { provider: 'gemini', max_length: 1500, openai: {}, gemini: { voice: 'river' } }],
  ['PUT /v1/customer-inbox/summarize-settings', { enabled: true, mode: 'message_count', message_threshold: 50 }],
  ['POST /v1/api-keys', { name: 'Till', scopes: ['operator.read'], expires_in: 60, key_type: 'tenant' }],
  ['POST /v1/billing/orders', { type: 'subscription', plan_code: 'pro', period: 'monthly' }],
  ['POST /v1/contacts/merge', { contact_ids: ['contact-13'], create_user: { user_id: 'an-#', display_name: 'An' } }],
  ['cron.create', { name: 'count-#', schedule: { kind: 'every', everyMs: 60_000 }, payload: { message: 'Count' } }],
  ['cron.update', { jobId: 'job-morning-orders', patch: { schedule: { kind: 'cron', expr: '30 8 * * *' } } }],
  ['cron.run', { jobId: 'job-morning-orders' }],
  ['hooks.create', { name: 'Guard', event: 'pre_tool_use', scope: 'agent', agent_ids: ['agent-care'], config: {} }],
  ['heartbeat.set', { agentId: 'agent-care', enabled: true, intervalSec: 2700, activeHoursStart: '05:30' }],
  ['chat.send', { agentId: 'lotus-care', sessionKey: 'agent:lotus-care:ws:direct:new', message: 'Hi', mentions: [] }],
  ['agents.access.grant', { agentId: 'agent-care', userId: 'user-viewer', role: 'view' }],
  [
    'config.permissions.grant',
    { agentId: 'agent-care', scope: '*', configType: '*', userId: 'an', permission: 'allow' },
  ],
]

let backend: LocalBackend
let socket: WebSocket
let authorization: string
let count = 0

beforeEach(async () => {
  backend = await LocalBackend.start()
  const { access_token: token } = backend.accounts.login('owner@example.com', 'demo')
  authorization = `Bearer ${token}`
  backend.stateOf(chat).pace = 0
  socket = new WebSocket(`${backend.url.replace('http', 'ws')}/ws`)
  await new Promise((resolve) => socket.once('open', resolve))
  await send('connect', { token })
})
afterEach(() => backend.stop())

/** Calls a route or a gateway method. */
async function send(name: string, params?: Params): Promise<{ code?: string; answer: unknown }> {
  count += 1
  const body = params && JSON.stringify(params).replaceAll('#', String(count))
  const [method = '', path] = name.split(' ')
  if (path) {
    const headers = { authorization, 'content-type': 'application/json' }
    const response = await fetch(backend.url + path, { method, headers, body })
    const answer = await response.json().catch(() => undefined)
    return { code: response.ok ? undefined : answer?.error.code, answer }
  }
  const id = String(count)
  socket.send(`{"type":"req","id":"${id}","method":"${method}","params":${body}}`)
  return new Promise((resolve) => {
    socket.setMaxListeners(0).on('message', function listen(data) {
      const frame = JSON.parse(String(data))
      if (frame.id !== id) return
      socket.off('message', listen)
      resolve({ code: frame.error?.code, answer: frame.payload })
    })
  })
}

it('accepts the requests of the dashboard', async () => {
  for (const [name, params] of REQUESTS) expect.soft((await send(name, params)).code, name).toBeUndefined()
})

it('keeps every list readable after malformed requests', async () => {
  const lists = await readLists()
  const types = typesIn(lists)
  for (const [name, params] of REQUESTS)
    await Promise.all(
      variantsOf(params).map(async (malformed) => {
        const { code } = await send(name, malformed as Params)
        expect.soft(code, `${name} ${JSON.stringify(malformed)}`).not.toBe('INTERNAL')
      }),
    )
  const later = await readLists()
  expect(later.map(({ name, code }) => [name, code])).toEqual(lists.map(({ name, code }) => [name, code]))
  for (const [field, found] of typesIn(later))
    for (const type of found)
      if (types.has(field)) expect.soft([...(types.get(field) ?? []), 'null'], field).toContain(type)
})

/** Copies of a request in which one value, at any depth, is missing or has another type. */
function variantsOf(value: unknown): unknown[] {
  if (typeof value !== 'object' || !value) return []
  return Object.entries(value).flatMap(([name, one]) => {
    const others = [undefined, null, 7, 'text', true, {}, [], [null], [{ value: 7 }]]
    const malformed = others.filter((other) => typeof other !== typeof one || typeof one === 'object')
    return [...malformed, ...variantsOf(one)].map((other) =>
      Array.isArray(value) ? Object.assign([...value], { [name]: other }) : { ...value, [name]: other },
    )
  })
}

async function readLists() {
  const areas = await loadAreas()
  const names = areas.flatMap(({ reads, routes }) => [...Object.keys(reads ?? {}), ...Object.keys(routes ?? {})])
  // Usage needs a time range; archives and pages aren't lists.
  const others = /[:*]|^(POST|PUT|PATCH|DELETE|OPTIONS) |usage|webchat|sample-shop|backup$|export$/
  const ofLists = names.filter((name) => !others.test(name))
  return Promise.all(
    ofLists.map(async (name) => ({ name, ...(await send(name, name.includes(' ') ? undefined : {})) })),
  )
}

/** The types of all values, by field name. */
function typesIn(value: unknown, found = new Map<string, Set<string>>()): Map<string, Set<string>> {
  for (const [name, one] of Object.entries(value ?? {})) {
    const type = one === null ? 'null' : Array.isArray(one) ? 'list' : typeof one
    if (!Array.isArray(value)) found.set(name, (found.get(name) ?? new Set()).add(type))
    if (typeof one === 'object') typesIn(one, found)
  }
  return found
}
