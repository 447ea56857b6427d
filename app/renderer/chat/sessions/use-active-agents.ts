import type { Agent } from '@/agents/agent'
import { useAgents } from '@/agents/use-agents'

/** The agents one can talk to, in the server's order. */
export function useActiveAgents() {
  const { agents, query } = useAgents()
  return { agents: agents.filter(({ status }) => status === 'active'), query }
}

export function agentLabel({ display_name, agent_key }: Agent): string {
  return display_name || agent_key
}
