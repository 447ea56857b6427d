export function AgentPermissionsTab(_props: { agentId: string }) {
  return null
}
