import { onceFor } from '@/foundation/data/once-for'
import type { Agent } from './agent'
import { nameOfAgent } from './use-agent-label'
import { useAgents } from './use-agents'

/** The workspace's agents, for a field or a filter that takes one. */
export function useAgentChoices() {
  return choicesOf(useAgents().agents)
}

const choicesOf = onceFor((agents: Agent[]) => agents.map((agent) => ({ value: agent.id, label: nameOfAgent(agent) })))
