import { createTextFilter } from '@/foundation/format/text-search'
import type { Agent, AgentType } from '../agent'

export type AgentSortKey = 'name_asc' | 'updated_desc' | 'created_desc' | 'status'

/** In the order of the sort menu. */
export const AGENT_SORT_KEYS: AgentSortKey[] = ['name_asc', 'updated_desc', 'created_desc', 'status']

/** Ignores case and accents, and sorts "Agent 2" before "Agent 10". */
const names = new Intl.Collator(undefined, { sensitivity: 'base', numeric: true })

/** Returns a sorted copy. Equal agents keep the server's order. */
export function sortAgents(agents: Agent[], key: AgentSortKey): Agent[] {
  return agents.toSorted((a, b) => COMPARISONS[key](a, b) || compareAgentNames(a, b))
}

const COMPARISONS: Record<AgentSortKey, (a: Agent, b: Agent) => number> = {
  name_asc: () => 0,
  updated_desc: (a, b) => timeOf(b.updated_at) - timeOf(a.updated_at),
  created_desc: (a, b) => timeOf(b.created_at) - timeOf(a.created_at),
  status: (a, b) => rankOf(a.status) - rankOf(b.status),
}

function compareAgentNames(a: Agent, b: Agent): number {
  return names.compare(sortName(a), sortName(b)) || names.compare(a.agent_key, b.agent_key)
}

function sortName(agent: Agent): string {
  return agent.display_name?.trim() || agent.agent_key.trim()
}

function timeOf(date: string | undefined): number {
  return (date && Date.parse(date)) || 0
}

const AGENT_STATUS_ORDER = ['active', 'summoning', 'summon_failed', 'inactive']

/** Unknown statuses are sorted last. */
function rankOf(status: string): number {
  const rank = AGENT_STATUS_ORDER.indexOf(status)
  return rank === -1 ? AGENT_STATUS_ORDER.length : rank
}

/** The statuses that occur, for the filter. */
export function statusesOf(agents: Pick<Agent, 'status'>[]): string[] {
  const statuses = new Set(agents.map((agent) => agent.status.trim()).filter(Boolean))
  return [...statuses].sort((a, b) => rankOf(a) - rankOf(b) || names.compare(a, b))
}

/** The filters of the agent list. An empty string means no filter. */
export interface AgentFilter {
  search: string
  creator: string
  type: AgentType | ''
  status: string
}

export const NO_FILTER: AgentFilter = { search: '', creator: '', type: '', status: '' }

/** The matching agents in their original order. The search also finds agents by the name of their creator. */
export function filterAgents(agents: Agent[], filter: AgentFilter, creatorNames: Map<string, string>): Agent[] {
  const matchesSearch = createTextFilter(filter.search)
  return agents.filter(
    (agent) =>
      (!filter.creator || agent.owner_id === filter.creator) &&
      (!filter.type || agent.agent_type === filter.type) &&
      (!filter.status || agent.status === filter.status) &&
      matchesSearch(...textsOf(agent), creatorNames.get(agent.owner_id ?? '')),
  )
}

function textsOf({ agent_key, display_name, status, agent_description, frontmatter }: Agent) {
  return [agent_key, display_name, status, agent_description, frontmatter]
}
