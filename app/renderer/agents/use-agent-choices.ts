import { memoizeByReference } from '@/foundation/data/memoize-by-reference'
import type { Agent } from './agent'
import { nameOfAgent } from './use-agent-label'
import { useAgents } from './use-agents'

/** The workspace's agents as options of a select field or a filter. */
export function useAgentChoices() {
  return choicesOf(useAgents().agents)
}

const choicesOf = memoizeByReference((agents: Agent[]) =>
  agents.map((agent) => ({ value: agent.id, label: nameOfAgent(agent) })),
)
