import { useAgents } from '@/agents/use-agents'

/** The agents one can talk to, in the server's order. Whoever comes to choose one sees a colleague's latest, too. */
export function useActiveAgents() {
  const { agents, query } = useAgents(0)
  return { agents: agents.filter(({ status }) => status === 'active'), query }
}
