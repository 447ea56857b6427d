interface AgentHooksCardProps {
  agentId: string
  onViewAll: () => void
  onAdd: () => void
}

export function AgentHooksCard(_props: AgentHooksCardProps) {
  return null
}
