import { useAgents } from './use-agents'

/**
 * How an agent is called on screen. Conversations, events and usage name agents by their id or by their key; one that
 * is unknown has no label.
 */
export function useAgentLabel(): (idOrKey: string | undefined) => string | undefined {
  const { agents } = useAgents()
  const labels = new Map<string, string>()
  for (const { id, agent_key, display_name } of agents) {
    const label = display_name || agent_key || id
    if (agent_key) labels.set(agent_key, label)
    labels.set(id, label)
  }
  return (idOrKey) => (idOrKey ? labels.get(idOrKey) : undefined)
}
