import type { ActivityLogEntry } from '@/operations/activity/use-activity-log'

type Change = [action: string, actor: string, entity?: string, id?: string]

const CHANGES: Change[] = [
  ['agent.updated', 'user:user-owner', 'agent', 'agent-care'],
  ['agent.updated', 'user:user-admin', 'agent', 'agent-orders'],
  ['channel.connected', 'user:user-owner', 'channel', 'channel-lotus-zalo-oa'],
  ['agent.created', 'user:user-admin', 'agent', 'agent-recruiting'],
  ['api_key.revoked', 'user:user-owner', 'api_key', '5f0c2d1e-77a4-4b7e-8a55-6c1f0e2d9b31'],
  ['config.updated', 'system:scheduler'],
  ['agent.deleted', 'user:user-owner', 'agent', 'b2a9e6d4-18c3-4f57-9d20-e4c7a15b8f06'],
  ['member.invited', 'user:user-admin', 'member'],
]

const HOUR = 3_600_000

/** Three weeks of changes. */
export function sampleActivity(): ActivityLogEntry[] {
  return Array.from({ length: 64 }, (_, index) => {
    const [action, actor, entity_type, entity_id] = CHANGES[(index * 3) % CHANGES.length] as Change
    const [actor_type = '', actor_id = ''] = actor.split(':')
    return {
      id: `activity-${index}`,
      action,
      actor_type,
      actor_id,
      entity_type,
      entity_id,
      // Changes by the platform itself have no IP address.
      ip_address: actor_type === 'system' ? undefined : `113.161.${70 + (index % 5)}.${12 + index}`,
      created_at: new Date(Date.now() - (0.4 + index * 7.7) * HOUR).toISOString(),
    }
  })
}
