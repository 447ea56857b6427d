import type { Agent } from '@/agents/agent'

/** What people call the agents, by id. */
export function agentLabelsOf(agents: readonly Agent[]): ReadonlyMap<string, string> {
  return new Map(agents.map(({ id, display_name, agent_key }) => [id, display_name || agent_key || id]))
}
