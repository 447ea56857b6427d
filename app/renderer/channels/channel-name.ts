import { pageOfSummary } from './channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from './channel-instance'

/** Who manages a channel, out of all agents. One that isn't among them goes by the beginning of its id. */
export function getManagerName(agentId: string, agents: { value: string; label: string }[]): string {
  // An id says nothing while the names are on their way.
  return agents.find(({ value }) => value === agentId)?.label ?? (agents.length > 0 ? agentId.slice(0, 8) : '')
}

/**
 * The name that a channel is listed under. A page's channel that nobody named (it is called by its key or a number)
 * goes by the page's own name.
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
