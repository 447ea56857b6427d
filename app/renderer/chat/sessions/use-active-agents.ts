import { useAgents } from '@/agents/use-agents'

/** The agents that users can chat with, in the server's order. Always refetched, to include newly created agents. */
export function useActiveAgents() {
  const { agents, query } = useAgents(0)
  return { agents: agents.filter(({ status }) => status === 'active'), query }
}
