import { useAgentLabel } from './use-agent-label'
import { useAgents } from './use-agents'

/** The workspace's agents, for a field or a filter that takes one. */
export function useAgentChoices() {
  const { agents } = useAgents()
  const agentLabel = useAgentLabel()
  return agents.map(({ id }) => ({ value: id, label: agentLabel(id) ?? id }))
}
