/** A job of several steps that an agent carries out in runs of its own. */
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
  /** "pending", "in_progress", "blocked", "in_review", "completed", "failed", "cancelled", "stale" or another word. */
  status: string
  mode?: string
  goal?: string
  /** 0 to 100. */
  progressPercent?: number
  /** A machine word such as "awaiting_approval". */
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

/** What the chat screen keeps of a task. */
export interface ExecutionTaskEntry {
  task: ExecutionTask
  steps: ExecutionTaskStep[]
}

export interface ExecutionTaskDetail extends ExecutionTaskEntry {
  attempts?: ExecutionTaskAttempt[]
  approvals?: ExecutionTaskApproval[]
  blocker?: ExecutionTaskBlocker | null
}

export interface ExecutionTaskStep {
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
  /** What exactly is approved; sent back, so that a changed action needs a new approval. */
  actionDigest?: string
}

export interface ExecutionTaskBlocker {
  code: string
  safeSummary?: string
}

export interface ExecutionTaskEvent {
  eventId: string
  /** Such as "execution.task.created". */
  eventType: string
  safeSummary?: string
}
