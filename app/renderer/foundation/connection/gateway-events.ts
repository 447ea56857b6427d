/** The names of gateway events. `GatewayClient.on` also accepts others, and `*` for all events. */
export const GATEWAY_EVENTS = {
  AGENT: 'agent',
  CHAT: 'chat',
  SESSION_UPDATED: 'session.updated',

  EXECUTION_TASK_CREATED: 'execution.task.created',
  EXECUTION_TASK_UPDATED: 'execution.task.updated',
  EXECUTION_TASK_COMPLETED: 'execution.task.completed',
  EXECUTION_TASK_FAILED: 'execution.task.failed',
  EXECUTION_TASK_CANCELLED: 'execution.task.cancelled',
  EXECUTION_TASK_CLAIMED: 'execution.task.claimed',
  EXECUTION_TASK_REPLANNED: 'execution.task.replanned',
  EXECUTION_TASK_RESUMED: 'execution.task.resumed',
  EXECUTION_TASK_BLOCKED: 'execution.task.blocked',
  EXECUTION_TASK_STALE: 'execution.task.stale',

  CUSTOMER_INBOX_UPDATED: 'customer_inbox.updated',

  AI_DATA_UPDATED: 'ai_data.updated',
  AI_DATA_IMPORT_UPDATED: 'ai_data.import.updated',

  CRON: 'cron',
  HEALTH: 'health',
  HEARTBEAT: 'heartbeat',

  TRACE_UPDATED: 'trace.updated',
  TRACE_STATUS: 'trace.status',

  SKILL_DEPS_CHECKED: 'skill.deps.checked',
  SKILL_DEPS_COMPLETE: 'skill.deps.complete',
  SKILL_DEPS_INSTALLING: 'skill.deps.installing',
  SKILL_DEPS_INSTALLED: 'skill.deps.installed',

  EXEC_APPROVAL_REQUESTED: 'exec.approval.requested',
  EXEC_APPROVAL_RESOLVED: 'exec.approval.resolved',

  DEVICE_PAIR_REQUESTED: 'device.pair.requested',
  DEVICE_PAIR_RESOLVED: 'device.pair.resolved',
} as const

type Nothing = null | undefined

/**
 * The payloads of the events, by name, for `useWsEvent`. Events with a payload that only one area uses are declared
 * there, for example in `chat/run/agent-event.ts`.
 */
export interface GatewayPayloads {
  chat: { type?: string; sessionKey?: string } | Nothing
  'session.updated': { sessionKey?: string; label?: string } | Nothing
  'customer_inbox.updated': { conversationId?: string; phase?: string } | Nothing
  'trace.updated': { trace_ids?: string[] | null; traceId?: string } | Nothing
  'trace.status': { trace_ids?: string[] | null; traceId?: string } | Nothing
  // The payload isn't used, because the data is refetched.
  'ai_data.updated': unknown
  'ai_data.import.updated': unknown
  'exec.approval.requested': unknown
  'exec.approval.resolved': unknown
  'tenant.access.revoked': unknown
}

/** The values of `type` in the payload of a `chat` event. */
export const CHAT_STREAM_KINDS = {
  CHUNK: 'chunk',
  /** A new message was stored. */
  MESSAGE: 'message',
  THINKING: 'thinking',
} as const
