import { queryKeys } from '@/foundation/cache/query-keys'
import { GATEWAY_EVENTS } from './gateway-events'

const { agents, cron, sessions, skills, traces, usage } = queryKeys
const E = GATEWAY_EVENTS

const STALE_AFTER_EVENT: Record<string, readonly (readonly string[])[]> = {
  [E.TRACE_UPDATED]: [traces.all],
  [E.CRON]: [cron.all],
  [E.HEALTH]: [agents.all],
  [E.SKILL_DEPS_CHECKED]: [skills.all],
  [E.SKILL_DEPS_COMPLETE]: [skills.all],
  [E.SKILL_DEPS_INSTALLING]: [skills.all],
  [E.SKILL_DEPS_INSTALLED]: [skills.all],
}

const STALE_AFTER_RUN: Record<string, readonly (readonly string[])[]> = {
  'run.started': [traces.all],
  'run.completed': [sessions.all, traces.all, usage.all],
  'run.failed': [sessions.all, traces.all, usage.all],
  'run.cancelled': [sessions.all, traces.all, usage.all],
}

/** The key families whose data a gateway event has made old. */
export function staleFamilies(event: string, payload: unknown): readonly (readonly string[])[] {
  if (event !== E.AGENT) return STALE_AFTER_EVENT[event] ?? []
  const type = (payload as { type?: string } | undefined)?.type ?? ''
  return STALE_AFTER_RUN[type] ?? []
}
