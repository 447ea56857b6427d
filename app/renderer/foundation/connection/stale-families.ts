import type { QueryKey } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { GATEWAY_EVENTS, type GatewayPayloads } from './gateway-events'

const { agents, cron, customerInbox, pairing, sessions, skills, traces, usage } = queryKeys
const E = GATEWAY_EVENTS

const STALE_AFTER_EVENT: Record<string, readonly (readonly string[])[]> = {
  [E.CRON]: [cron.all],
  [E.HEALTH]: [agents.all],
  [E.DEVICE_PAIR_REQUESTED]: [pairing.all],
  [E.DEVICE_PAIR_RESOLVED]: [pairing.all],
  [E.SKILL_DEPS_CHECKED]: [skills.all],
  [E.SKILL_DEPS_COMPLETE]: [skills.all],
  [E.SKILL_DEPS_INSTALLING]: [skills.all],
  [E.SKILL_DEPS_INSTALLED]: [skills.all],
}

const STALE_AFTER_RUN: Record<string, readonly (readonly string[])[]> = {
  'run.started': [traces.all],
  'run.completed': [sessions.all, traces.all, traces.details, usage.all],
  'run.failed': [sessions.all, traces.all, traces.details, usage.all],
  'run.cancelled': [sessions.all, traces.all, traces.details, usage.all],
}

/** The cache keys whose data a gateway event has made old, mostly whole families. */
export function staleFamilies(event: string, payload: unknown): readonly QueryKey[] {
  if (event === E.CUSTOMER_INBOX_UPDATED) return staleInInbox(payload as GatewayPayloads['customer_inbox.updated'])
  if (event === E.TRACE_UPDATED || event === E.TRACE_STATUS)
    return staleTraces(payload as GatewayPayloads['trace.updated'])
  if (event !== E.AGENT) return STALE_AFTER_EVENT[event] ?? []
  const type = (payload as { type?: string } | undefined)?.type ?? ''
  return STALE_AFTER_RUN[type] ?? []
}

function staleTraces(payload: GatewayPayloads['trace.updated']): QueryKey[] {
  const { trace_ids, traceId } = payload ?? {}
  return [traces.all, ...[...(trace_ids ?? []), ...(traceId ? [traceId] : [])].map(traces.detail)]
}

/** Lists change in the phase `aggregate`, one conversation's messages in `transcript`, anything else may be everything. */
function staleInInbox(payload: GatewayPayloads['customer_inbox.updated']): QueryKey[] {
  const { conversationId, phase } = payload ?? {}
  const isKnown = typeof conversationId === 'string' && conversationId !== ''
  if (isKnown && phase === 'aggregate') return [customerInbox.conversationLists, customerInbox.unreadTotal]
  return [isKnown && phase === 'transcript' ? customerInbox.messages(conversationId) : customerInbox.all]
}
