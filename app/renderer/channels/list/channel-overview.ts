import { getChannelStatusPriority, resolveChannelStatus } from '../channel-health'
import type { ChannelInstance, ChannelRuntimeStatus } from '../channel-instance'

export interface ListedChannel {
  instance: ChannelInstance
  status: ChannelRuntimeStatus | null | undefined
}

/** The channels with their health, sorted by urgency, then by name. */
export function byUrgency(instances: ChannelInstance[], statuses: Record<string, ChannelRuntimeStatus>) {
  const channels = instances.map((instance): ListedChannel => {
    return { instance, status: resolveChannelStatus(statuses[instance.id], instance) }
  })
  const urgency = ({ instance, status }: ListedChannel) => getChannelStatusPriority(status, instance.enabled)
  const name = ({ instance }: ListedChannel) => instance.display_name || instance.name
  return channels.sort((a, b) => urgency(b) - urgency(a) || name(a).localeCompare(name(b)))
}

export function countChannels(channels: ListedChannel[]) {
  return {
    healthy: channels.filter(({ instance, status }) => instance.enabled && isHealthy(status)).length,
    attention: channels.filter(({ instance, status }) => !instance.enabled || isFailing(status)).length,
    agents: new Set(channels.map(({ instance }) => instance.agent_id).filter(Boolean)).size,
  }
}

function isHealthy(status: ListedChannel['status']) {
  return status?.state === 'healthy' || (!!status?.running && !status.failure_kind)
}

function isFailing(status: ListedChannel['status']) {
  return status?.state === 'failed' || status?.state === 'degraded'
}

/** The number of channels per type, in the order in which the types occur. */
export function countTypes(instances: ChannelInstance[]): [type: string, count: number][] {
  const counts = new Map<string, number>()
  for (const { channel_type } of instances) counts.set(channel_type, (counts.get(channel_type) ?? 0) + 1)
  return [...counts]
}
