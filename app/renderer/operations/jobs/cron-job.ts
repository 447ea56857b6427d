import { serverTime } from '@/foundation/connection/server-clock'

/** A task that an agent carries out on a schedule. Times are epoch milliseconds. */
export interface CronJob {
  id: string
  /** Its technical code, fixed once the job exists. */
  name: string
  displayName?: string
  /** Empty or absent: the workspace's default agent. */
  agentId?: string
  tenantId?: string
  enabled: boolean
  schedule: CronSchedule
  payload?: CronPayload
  deliver?: boolean
  deliveryMode?: CronDeliveryMode
  /** The name of a channel; "ws" and "browser" are conversations of the dashboard, as is "dashboard" or nothing. */
  deliverChannel?: string
  deliverTo?: string
  deliverPeerKind?: string
  deliveryConversationId?: string
  /** Also starts the agent's periodic check. */
  wakeHeartbeat?: boolean
  /** Disables the job after its next run; it stays, with its history. */
  deleteAfterRun?: boolean
  /** Every run starts without what was said before. */
  stateless?: boolean
  createdAtMs?: number
  updatedAtMs?: number
  state?: CronJobState
}

export type CronScheduleKind = 'every' | 'cron' | 'at'
export type CronDeliveryMode = 'none' | 'direct'

export interface CronSchedule {
  kind: CronScheduleKind
  everyMs?: number
  /** Minute, hour, day of month, month, day of week. */
  expr?: string
  /** Absent: the server's own zone. */
  tz?: string
  atMs?: number
}

interface CronPayload {
  /** "agent_turn" is the only kind made here; others pass through unchanged. */
  kind?: string
  message?: string
  command?: string
}

interface CronJobState {
  nextRunAtMs?: number
  lastRunAtMs?: number
  lastStatus?: string
  lastError?: string
}

export interface CronSchedulerStatus {
  enabled?: boolean
  scheduler?: {
    /** It has reported no check of late. */
    stalled?: boolean
    lastError?: string
    consecutiveErrors?: number
  }
}

export interface CronRunEntry {
  ts: number
  status?: string
  /** "failed" and "validation_failed" hold whatever `status` says. */
  executionStatus?: string
  durationMs?: number
  /** What the agent answered, in Markdown. */
  summary?: string
  error?: string
  validationReasonCode?: string
  deliveryStatus?: string
  deliveryErrorCode?: string
  inputTokens?: number
  outputTokens?: number
}

/** Somewhere an agent's output can go. */
export interface CronDeliveryTarget {
  channel: string
  chatId: string
  title?: string
  kind?: string
  peerKind?: string
  conversationId?: string
  source?: string
}

export type CronJobInput = Pick<
  CronJob,
  | 'name'
  | 'displayName'
  | 'schedule'
  | 'payload'
  | 'agentId'
  | 'deliveryMode'
  | 'deliver'
  | 'deliverChannel'
  | 'deliverTo'
  | 'deliverPeerKind'
  | 'deliveryConversationId'
  | 'wakeHeartbeat'
  | 'stateless'
>

/** Only the fields that are there are changed. */
export type CronJobPatch = Partial<
  Pick<
    CronJob,
    | 'displayName'
    | 'schedule'
    | 'payload'
    | 'agentId'
    | 'enabled'
    | 'deliver'
    | 'deliveryMode'
    | 'deliverChannel'
    | 'deliverTo'
    | 'deliverPeerKind'
    | 'wakeHeartbeat'
    | 'deleteAfterRun'
    | 'stateless'
  >
>

/** What people call the job. */
export function cronJobLabel({ displayName, name }: Pick<CronJob, 'displayName' | 'name'>): string {
  return displayName?.trim() || name
}

/** Older jobs lack the kind or the message. */
export function normalizeCronPayload(payload: CronPayload | undefined): CronPayload {
  if (!payload) return { kind: 'agent_turn', message: '' }
  const { kind, message, command } = payload
  const isTask = (!kind && message) || (kind === 'agent_turn' && !message)
  return isTask ? { kind: 'agent_turn', message: message ?? '', ...(command !== undefined && { command }) } : payload
}

export function cronPayloadMessage(payload: CronPayload | undefined): string {
  return normalizeCronPayload(payload).message ?? ''
}

export type CronStatus = 'running' | 'ok' | 'error' | 'pending' | 'overdue' | 'disabled' | 'unknown'

/** A status text by itself, in any of its spellings; nothing for none. */
export function normalizeCronStatus(status: string | undefined): CronStatus | undefined {
  const text = status?.trim().toLowerCase()
  return text ? (SPELLINGS[text] ?? 'unknown') : undefined
}

const SPELLINGS: Record<string, CronStatus | undefined> = {
  running: 'running',
  ok: 'ok',
  success: 'ok',
  completed: 'ok',
  error: 'error',
  failed: 'error',
  fail: 'error',
  pending: 'pending',
  overdue: 'overdue',
  disabled: 'disabled',
}

export type CronLastResult = 'running' | 'ok' | 'error' | 'unknown'

/** How the last run went, for narrowing a list. */
export function cronLastResult(job: CronJob): CronLastResult {
  const status = normalizeCronStatus(job.state?.lastStatus)
  return status === 'running' || status === 'ok' || status === 'error' ? status : 'unknown'
}

/** How a job is as a whole. One that is late is overdue even while it runs; of its last status, only exact words count. */
export function cronJobStatus(job: CronJob, nowMs = serverTime()): CronStatus {
  if (!job.enabled) return 'disabled'
  if (isOverdue(job, nowMs)) return 'overdue'
  return EXACT_WORDS[job.state?.lastStatus ?? ''] ?? 'unknown'
}

const EXACT_WORDS: Record<string, CronStatus | undefined> = {
  running: 'running',
  ok: 'ok',
  success: 'ok',
  error: 'error',
  failed: 'error',
  pending: 'pending',
}

/** Whether an enabled job should have run by now. */
export function isOverdue({ enabled, state }: CronJob, nowMs = serverTime()): boolean {
  return enabled && typeof state?.nextRunAtMs === 'number' && state.nextRunAtMs <= nowMs
}

export function isRunning({ state }: CronJob): boolean {
  return state?.lastStatus === 'running'
}

/** A moment as it counts on screen: nothing for one that is absent or no real time. */
export function knownTime(time: number | undefined): number | undefined {
  return typeof time === 'number' && Number.isFinite(time) && time > 0 ? time : undefined
}

/** When the job runs next; a disabled one doesn't. */
export function nextRunOf({ enabled, state }: CronJob): number | undefined {
  return enabled ? knownTime(state?.nextRunAtMs) : undefined
}
