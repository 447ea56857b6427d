import { serverTime } from '@/foundation/connection/server-clock'
import type { ChatHistoryMessage } from '../chat-message'

/** A task with several steps. The agent carries out each step in a separate run. */
export interface ExecutionTask {
  taskId: string
  parentTaskId?: string
  sessionKey?: string
  userId?: string
  channel?: string
  chatId?: string
  teamId?: string
  agentKey?: string
  decision?: string
  /** "pending", "in_progress", "blocked", "in_review", "completed", "failed", "cancelled", "stale" or another value. */
  status: string
  mode?: string
  goal?: string
  /** 0 to 100. */
  progressPercent?: number
  /** A machine-readable value such as "awaiting_approval". */
  progressStep?: string
  planRevision?: number
  currentStepKey?: string
  activeRunId?: string
  lastRunId?: string
  blocker?: Partial<ExecutionTaskBlocker>
  circuit?: { opened?: boolean }
  reviewer?: Record<string, unknown>
  createdAt?: string
  updatedAt?: string
}

/** The data that the chat screen keeps for each task. */
export interface ExecutionTaskEntry {
  task: ExecutionTask
  steps: ExecutionTaskStep[]
  approvals?: ExecutionTaskApproval[]
}

export interface ExecutionTaskDetail extends ExecutionTaskEntry {
  attempts?: ExecutionTaskAttempt[]
  blocker?: ExecutionTaskBlocker | null
}

interface ExecutionTaskStep {
  stepId: string
  sequence: number
  title?: string
  status: string
  outcome?: string
}

export interface ExecutionTaskAttempt {
  attemptId: string
  strategy?: string
  runId?: string
  status: string
  safeSummary?: string
}

export interface ExecutionTaskApproval {
  approvalId: string
  actionType?: string
  /** "pending", "approved" or "denied". */
  status: string
  reason?: string
  /** Identifies the exact action. It is sent back with the decision, so that a changed action needs a new approval. */
  actionDigest?: string
}

interface ExecutionTaskBlocker {
  code: string
  safeSummary?: string
}

export interface ExecutionTaskEvent {
  eventId: string
  /** Such as "execution.task.created". */
  eventType: string
  safeSummary?: string
}

/** The payload of the gateway's task events. */
export interface ExecutionTaskEventPayload {
  task_id?: string
  session_key?: string
  user_id?: string
  channel?: string
  chat_id?: string
  team_id?: string
  agent_key?: string
  decision?: string
  status?: string
  mode?: string
  goal?: string
  progress_percent?: number
  progress_step?: string
  run_id?: string
  timestamp?: string
}

/** Whether an event belongs to a task of this conversation in the dashboard's own chat. */
export function isSessionTaskEvent(event: ExecutionTaskEventPayload | null | undefined, sessionKey: string): boolean {
  return !!event && !!sessionKey && (!event.channel || event.channel === 'ws') && event.session_key === sessionKey
}

/** Merges an event into the task. Events only contain some of its fields. */
export function taskAfterEvent(
  taskId: string,
  event: ExecutionTaskEventPayload,
  stored: ExecutionTask | undefined,
): ExecutionTask {
  return {
    taskId,
    parentTaskId: stored?.parentTaskId,
    sessionKey: event.session_key,
    userId: event.user_id,
    channel: event.channel,
    chatId: event.chat_id,
    teamId: event.team_id,
    agentKey: event.agent_key,
    decision: event.decision,
    status: event.status ?? stored?.status ?? 'unknown',
    mode: event.mode ?? stored?.mode,
    goal: event.goal ?? stored?.goal,
    progressPercent: event.progress_percent ?? stored?.progressPercent ?? 0,
    progressStep: event.progress_step ?? stored?.progressStep,
    planRevision: stored?.planRevision ?? 0,
    currentStepKey: stored?.currentStepKey,
    activeRunId: event.run_id ?? stored?.activeRunId,
    lastRunId: event.run_id ?? stored?.lastRunId,
    blocker: stored?.blocker ?? {},
    circuit: stored?.circuit ?? { opened: false },
    reviewer: stored?.reviewer ?? {},
    createdAt: stored?.createdAt ?? event.timestamp ?? new Date(0).toISOString(),
    updatedAt: event.timestamp ?? stored?.updatedAt ?? new Date(serverTime()).toISOString(),
  }
}

/** Returns the ids of the tasks that the history refers to, in order. */
export function collectTaskRefs(history: readonly ChatHistoryMessage[]): string[] {
  const ids = history.flatMap((message) => message.execution_task_refs ?? []).map((ref) => ref?.task_id?.trim())
  return [...new Set(ids.filter(Boolean))]
}

function isTerminalTaskStatus(status: string | undefined): boolean {
  return ['completed', 'failed', 'cancelled'].includes((status ?? '').trim().toLowerCase())
}

/** The task only continues after a decision by a user. */
function isHalted(status: string): boolean {
  return status === 'blocked' || status === 'stale'
}

export type TaskAction = 'cancel' | 'resume' | 'approve' | 'deny'

/** The approval request that is still undecided. */
export function pendingApproval({ approvals }: Pick<ExecutionTaskDetail, 'approvals'>) {
  return approvals?.find((approval) => approval.status === 'pending')
}

/** Like `pendingApproval`, but only if the task can't continue without it. */
export function waitingApproval(entry: ExecutionTaskEntry) {
  return isHalted(entry.task.status) ? pendingApproval(entry) : undefined
}

/** The actions that a task currently allows. A task that waits for an approval can't be resumed in any other way. */
export function availableActions(detail: ExecutionTaskDetail): TaskAction[] {
  const { task, blocker } = detail
  const approval = pendingApproval(detail)
  const waitsForApproval = !!approval || ['approval_required', 'action_approval_required'].includes(blocker?.code ?? '')
  return [
    ...(isTerminalTaskStatus(task.status) ? [] : (['cancel'] as const)),
    ...(isHalted(task.status) && !waitsForApproval ? (['resume'] as const) : []),
    ...(approval ? (['deny', 'approve'] as const) : []),
  ]
}
