import { nameOfAgent } from './agent'
import { useAgents } from './use-agents'

/**
 * How an agent is called on screen. Conversations, events and usage name agents by their id or by their key; one that
 * is unknown has no label.
 */
export function useAgentLabel(): (idOrKey: string | undefined) => string | undefined {
  const { agents } = useAgents()
  const labels = new Map<string, string>()
  for (const agent of agents) {
    const label = nameOfAgent(agent) || agent.id
    if (agent.agent_key) labels.set(agent.agent_key, label)
    labels.set(agent.id, label)
  }
  return (idOrKey) => (idOrKey ? labels.get(idOrKey) : undefined)
}
