import { agents } from '../backend/areas/agents'
import { channels } from '../backend/areas/channels'
import { chat } from '../backend/areas/chat'
import { knowledge } from '../backend/areas/knowledge'
import { members } from '../backend/areas/members'
import { orders } from '../backend/areas/orders'
import { people } from '../backend/areas/people'
import type { LocalBackend } from '../backend/server'

/**
 * Fills the workspace with the data of a hundred shops. Each list is longer than one response, and the rows that
 * tests look for are the last ones.
 */
export function fillWorkspace(backend: LocalBackend) {
  const { agents: agentRows } = backend.stateOf(agents)
  addCopies(agentRows, 1500, (agent, n) => ({
    ...agent,
    id: `agent-${n}`,
    agent_key: `agent-${n}`,
    display_name: `Trợ lý ${n}`,
    is_default: false,
  }))

  const { channels: channelRows } = backend.stateOf(channels)
  const healthy = channelRows.filter(({ failedStatus }) => !failedStatus)
  channelRows.splice(0, channelRows.length, ...healthy)
  addCopies(channelRows, 500, ({ instance }, n) => ({
    instance: {
      ...instance,
      id: `channel-${n}`,
      name: `shop-${n}`,
      display_name: `Shop ${n}`,
      channel_type: n % 50 ? 'facebook' : 'zalo_personal',
      agent_id: `agent-${n}`,
      is_default: false,
    },
  }))
  const last = channelRows.at(-1)
  if (last) last.failedStatus = { state: 'failed', running: false, summary: 'Token expired', failure_kind: 'auth' }

  const { members: memberRows } = backend.stateOf(members)
  addCopies(memberRows, 400, (_, n) => ({
    user_id: `user-${n}`,
    display_name: `Nhân viên ${n}`,
    role: 'member' as const,
  }))
  const { users } = backend.stateOf(people)
  addCopies(users, 400, (user, n) => ({ ...user, id: `user-${n}`, uuid: `uuid-${n}`, display_name: `Nhân viên ${n}` }))

  addCopies(backend.stateOf(orders).orders, 5000, (order, n) => ({ ...order, id: `order-${n}` }))

  // After a sync, the whole catalogue is listed before the documents.
  const { sources } = backend.stateOf(knowledge)
  const updated_at = new Date().toISOString()
  const synced = { source_type: 'product_catalog_projection', managed_by: 'product_catalog', updated_at }
  addCopies(sources, 700, (stored, n) => ({
    ...stored,
    source: {
      ...stored.source,
      ...synced,
      id: `product-${n}`,
      source_kind: n % 2 ? ('text' as const) : ('attachment' as const),
    },
  }))

  const { conversations } = backend.stateOf(chat)
  const [conversation] = conversations.values()
  for (let n = conversations.size + 1; conversation && n <= 1000; n += 1) {
    const key = `agent:agent-${n}:shop-${n}`
    const updated = new Date(Date.now() - n * 60_000).toISOString()
    conversations.set(key, { ...conversation, key, label: '', metadata: { chat_title: `Khách ${n}` }, updated })
  }
}

/** Adds copies of the first row until there are `count` rows. */
function addCopies<Row>(rows: Row[], count: number, make: (first: Row, number: number) => Row) {
  const [first] = rows
  if (first) while (rows.length < count) rows.push(make(structuredClone(first), rows.length + 1))
}
