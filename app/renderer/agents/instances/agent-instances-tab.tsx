export function AgentInstancesTab(_props: { agentId: string }) {
  return null
}
