export function AgentChannelsTab(_props: { agentId: string }) {
  return null
}
