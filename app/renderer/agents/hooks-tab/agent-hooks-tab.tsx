interface AgentHooksTabProps {
  agentId: string
  /** Whether the form for a new hook is open: the hooks card opens it from another tab. */
  creating: boolean
  onCreatingChange: (creating: boolean) => void
}

export function AgentHooksTab(_props: AgentHooksTabProps) {
  return null
}
