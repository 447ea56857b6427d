import { memoizeByReference } from '@/foundation/data/memoize-by-reference'
import type { Agent } from './agent'
import { useAgents } from './use-agents'

/**
 * Returns a function for the name of an agent by its id or key: conversations, events and usage records contain either.
 * Unknown agents have no label.
 */
export function useAgentLabel(): (idOrKey: string | undefined) => string | undefined {
  const labels = labelsOf(useAgents().agents)
  return (idOrKey) => (idOrKey ? labels.get(idOrKey) : undefined)
}

const labelsOf = memoizeByReference((agents: Agent[]) => {
  const labels = new Map<string, string>()
  for (const agent of agents) {
    if (agent.agent_key) labels.set(agent.agent_key, nameOfAgent(agent))
    labels.set(agent.id, nameOfAgent(agent))
  }
  return labels
})

export function nameOfAgent({ id, agent_key, display_name }: Agent): string {
  return display_name || agent_key || id
}
