import { useAgents } from '@/agents/use-agents'

/** The agents one can talk to, in the server's order. */
export function useActiveAgents() {
  const { agents, query } = useAgents()
  return { agents: agents.filter(({ status }) => status === 'active'), query }
}
