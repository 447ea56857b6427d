import { onceFor } from '@/foundation/data/once-for'
import type { Agent } from './agent'
import { useAgents } from './use-agents'

/**
 * How an agent is called on screen. Conversations, events and usage name agents by their id or by their key; one that
 * is unknown has no label.
 */
export function useAgentLabel(): (idOrKey: string | undefined) => string | undefined {
  const labels = labelsOf(useAgents().agents)
  return (idOrKey) => (idOrKey ? labels.get(idOrKey) : undefined)
}

const labelsOf = onceFor((agents: Agent[]) => {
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
