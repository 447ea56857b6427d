import { serverTime } from '@/foundation/connection/server-clock'

/** A task that an agent runs on a schedule. Times are in epoch milliseconds. */
export interface CronJob {
  id: string
  /** The slug. It can't be changed after creation. */
  name: string
  displayName?: string
  /** The workspace's default agent if empty or undefined. */
  agentId?: string
  tenantId?: string
  enabled: boolean
  schedule: CronSchedule
  payload?: CronPayload
  deliver?: boolean
  deliveryMode?: CronDeliveryMode
  /** The name of a channel. "ws", "browser", "dashboard" and an empty value mean the dashboard itself. */
  deliverChannel?: string
  deliverTo?: string
  deliverPeerKind?: string
  deliveryConversationId?: string
  /** Also triggers the agent's heartbeat. */
  wakeHeartbeat?: boolean
  /** Only disables the job after its next run, despite the name: the job and its history are kept. */
  deleteAfterRun?: boolean
  /** Runs don't see the messages of earlier runs. */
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
  /** The server's time zone if undefined. */
  tz?: string
  atMs?: number
}

interface CronPayload {
  /** The dashboard only creates "agent_turn" payloads. Others are passed through unchanged. */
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
    /** The scheduler hasn't reported a check recently. */
    stalled?: boolean
    lastError?: string
    consecutiveErrors?: number
  }
}

export interface CronRunEntry {
  ts: number
  status?: string
  /** "failed" and "validation_failed" take precedence over `status`. */
  executionStatus?: string
  durationMs?: number
  /** The agent's response, in Markdown. */
  summary?: string
  error?: string
  validationReasonCode?: string
  deliveryStatus?: string
  deliveryErrorCode?: string
  inputTokens?: number
  outputTokens?: number
}

/** A chat to which a job's output can be sent. */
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

/** Only the given fields are changed. */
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

/** The name to display. */
export function cronJobLabel({ displayName, name }: Pick<CronJob, 'displayName' | 'name'>): string {
  return displayName?.trim() || name
}

/** Adds the kind and the message, which older jobs may lack. */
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

/** Converts any spelling of a status. Returns undefined for an empty one. */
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

/** The result of the last run, for filtering a list. */
export function cronLastResult(job: CronJob): CronLastResult {
  const status = normalizeCronStatus(job.state?.lastStatus)
  return status === 'running' || status === 'ok' || status === 'error' ? status : 'unknown'
}

/**
 * The status of a job as a whole. An overdue job is "overdue" even while it runs. Unlike `normalizeCronStatus`, this
 * only recognises exact spellings of the last status.
 */
export function cronJobStatus(job: CronJob, nowMs = serverTime()): CronStatus {
  if (!job.enabled) return 'disabled'
  if (isOverdue(job, nowMs)) return 'overdue'
  return EXACT_SPELLINGS[job.state?.lastStatus ?? ''] ?? 'unknown'
}

const EXACT_SPELLINGS: Record<string, CronStatus | undefined> = {
  running: 'running',
  ok: 'ok',
  success: 'ok',
  error: 'error',
  failed: 'error',
  pending: 'pending',
}

/** Whether an enabled job has missed its next run. */
export function isOverdue({ enabled, state }: CronJob, nowMs = serverTime()): boolean {
  return enabled && typeof state?.nextRunAtMs === 'number' && state.nextRunAtMs <= nowMs
}

export function isRunning({ state }: CronJob): boolean {
  return state?.lastStatus === 'running'
}

/** Returns undefined for missing, zero and invalid times. */
export function knownTime(time: number | undefined): number | undefined {
  return typeof time === 'number' && Number.isFinite(time) && time > 0 ? time : undefined
}

/** The time of the next run. Undefined for a disabled job. */
export function nextRunOf({ enabled, state }: CronJob): number | undefined {
  return enabled ? knownTime(state?.nextRunAtMs) : undefined
}
