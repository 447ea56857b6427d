import type { QueryKey } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { GATEWAY_EVENTS, type GatewayPayloads } from './gateway-events'

const { agents, cron, customerInbox, pairing, sessions, skills, traces, usage } = queryKeys
const E = GATEWAY_EVENTS

const INVALIDATED_BY_EVENT: Record<string, readonly (readonly string[])[]> = {
  [E.CRON]: [cron.all],
  [E.HEALTH]: [agents.all],
  [E.DEVICE_PAIR_REQUESTED]: [pairing.all],
  [E.DEVICE_PAIR_RESOLVED]: [pairing.all],
  [E.SKILL_DEPS_CHECKED]: [skills.all],
  [E.SKILL_DEPS_COMPLETE]: [skills.all],
  [E.SKILL_DEPS_INSTALLING]: [skills.all],
  [E.SKILL_DEPS_INSTALLED]: [skills.all],
}

const INVALIDATED_BY_RUN: Record<string, readonly (readonly string[])[]> = {
  'run.started': [traces.all],
  'run.completed': [sessions.all, traces.all, traces.details, usage.all],
  'run.failed': [sessions.all, traces.all, traces.details, usage.all],
  'run.cancelled': [sessions.all, traces.all, traces.details, usage.all],
}

/** Returns the query keys that have to be invalidated after a gateway event. */
export function queryKeysInvalidatedBy(event: string, payload: unknown): readonly QueryKey[] {
  if (event === E.CUSTOMER_INBOX_UPDATED) return inboxKeys(payload as GatewayPayloads['customer_inbox.updated'])
  if (event === E.TRACE_UPDATED || event === E.TRACE_STATUS)
    return traceKeys(payload as GatewayPayloads['trace.updated'])
  if (event !== E.AGENT) return INVALIDATED_BY_EVENT[event] ?? []
  const type = (payload as { type?: string } | undefined)?.type ?? ''
  return INVALIDATED_BY_RUN[type] ?? []
}

function traceKeys(payload: GatewayPayloads['trace.updated']): QueryKey[] {
  const { trace_ids, traceId } = payload ?? {}
  return [traces.all, ...[...(trace_ids ?? []), ...(traceId ? [traceId] : [])].map(traces.detail)]
}

/**
 * The phase `aggregate` changes the lists, and `transcript` the messages of one conversation. Others may change
 * everything.
 */
function inboxKeys(payload: GatewayPayloads['customer_inbox.updated']): QueryKey[] {
  const { conversationId, phase } = payload ?? {}
  const isKnown = typeof conversationId === 'string' && conversationId !== ''
  if (isKnown && phase === 'aggregate') return [customerInbox.conversationLists, customerInbox.unreadTotal]
  return [isKnown && phase === 'transcript' ? customerInbox.messages(conversationId) : customerInbox.all]
}
