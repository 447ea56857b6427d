import { describe, expect, it } from 'vitest'
import type { Agent } from '../agent'
import {
  type AgentFilter,
  type AgentSortKey,
  filterAgents,
  NO_FILTER,
  sortAgents,
  statusesOf,
} from './agent-list-order'

function agent(agent_key: string, fields: Partial<Agent> = {}): Agent {
  return { id: agent_key, agent_key, status: 'active', ...fields }
}

const keys = (agents: Agent[]) => agents.map((one) => one.agent_key)

describe('the order of agents', () => {
  it.each<[string, AgentSortKey, Agent[], string[]]>([
    [
      'by name, ignoring case and accents, with numbers in numeric order',
      'name_asc',
      [agent('a', { display_name: 'Agent 10' }), agent('b', { display_name: 'Ágent 3' }), agent('agent 2')],
      ['agent 2', 'b', 'a'],
    ],
    [
      'by key if names only differ in case',
      'name_asc',
      [agent('two', { display_name: 'Sales' }), agent('one', { display_name: ' sales ' })],
      ['one', 'two'],
    ],
    [
      'by latest change, agents without a valid date last',
      'updated_desc',
      [
        agent('none'),
        agent('bad', { updated_at: 'yesterday' }),
        agent('old', { updated_at: '2024-01-01T00:00:00Z' }),
        agent('new', { updated_at: '2024-02-01T00:00:00Z' }),
      ],
      ['new', 'old', 'bad', 'none'],
    ],
    [
      'by status, unknown ones last',
      'status',
      [
        agent('paused', { status: 'paused' }),
        agent('off', { status: 'inactive' }),
        agent('b'),
        agent('failed', { status: 'summon_failed' }),
        agent('coming', { status: 'summoning' }),
        agent('a'),
      ],
      ['a', 'b', 'coming', 'failed', 'off', 'paused'],
    ],
  ])('%s', (_, sort, agents, expected) => {
    expect(keys(sortAgents(agents, sort))).toEqual(expected)
  })

  it('lists the statuses that occur', () => {
    const agents = ['paused', 'inactive', ' active ', '', 'archived', 'active'].map((status) => agent('x', { status }))
    expect(statusesOf(agents)).toEqual(['active', 'inactive', 'archived', 'paused'])
  })
})

describe('the filter', () => {
  const agents = [
    agent('care', { owner_id: 'u1', agent_type: 'open', display_name: 'Chăm sóc' }),
    agent('orders', { owner_id: 'u2', agent_type: 'predefined', frontmatter: 'Takes ORDERS by phone ' }),
    agent('night', { owner_id: 'u1', agent_type: 'predefined', status: 'inactive' }),
  ]
  const creators = new Map([
    ['u1', 'Sales Team'],
    ['u2', 'u2'],
  ])

  it.each<[Partial<AgentFilter>, string[]]>([
    [{}, ['care', 'orders', 'night']],
    [{ search: ' sales ' }, ['care', 'night']],
    [{ search: 'CHĂM' }, ['care']],
    [{ search: 'by phone' }, ['orders']],
    [{ creator: 'u1', status: 'active' }, ['care']],
    [{ type: 'predefined', search: 'sales' }, ['night']],
  ])('finds agents by %j', (filter, expected) => {
    expect(keys(filterAgents(agents, { ...NO_FILTER, ...filter }, creators))).toEqual(expected)
  })
})
