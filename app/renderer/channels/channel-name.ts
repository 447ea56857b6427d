import { pageOfSummary } from './channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from './channel-instance'

/** The name of the agent that manages a channel. An unknown agent is shown by the beginning of its id. */
export function getManagerName(agentId: string, agents: { value: string; label: string }[]): string {
  // While the names load, an id would be of no use.
  return agents.find(({ value }) => value === agentId)?.label ?? (agents.length > 0 ? agentId.slice(0, 8) : '')
}

/**
 * The name under which a channel is listed. If the user gave a page's channel no name of its own, only its key or a
 * number, the page's name is used.
 */
export function getChannelName(instance: ChannelInstance, status?: ChannelRuntimeStatus | null): string {
  const given = instance.display_name?.trim() ?? ''
  const unnamed = given === '' || given === instance.name || /^(\d+|(fb|pancake)\d*)$/i.test(given)
  return (unnamed && pageNameOf(instance, status)) || given || instance.name
}

function pageNameOf(instance: ChannelInstance, status?: ChannelRuntimeStatus | null): string | undefined {
  if (instance.channel_type !== 'facebook' && instance.channel_type !== 'pancake') return undefined
  const stored = instance.config?.page_name
  return pageOfSummary(status?.summary) ?? (typeof stored === 'string' ? stored : undefined)
}
