import { randomUUID } from 'node:crypto'
import type {
  ExecutionTask,
  ExecutionTaskApproval,
  ExecutionTaskAttempt,
  ExecutionTaskDetail,
  ExecutionTaskEvent,
} from '@/chat/run/execution-task'
import { type Conversation, Run } from './chat-run'

/** A simulated background task. The dashboard requests `detail` and `events`; `plan` is its script. */
export interface Task {
  detail: ExecutionTaskDetail & { approvals: ExecutionTaskApproval[]; attempts: ExecutionTaskAttempt[] }
  events: ExecutionTaskEvent[]
  plan: TaskPlan
}

export interface TaskPlan {
  steps: PlannedStep[]
  /** The agent's final message. */
  summary: string
}

/** The conversation that a task belongs to, and how its runs are played. */
interface TaskStage {
  conversation: Conversation
  send: (event: string, payload: unknown) => void
  pace: number
}

interface PlannedStep {
  key: string
  title: string
  call: [name: string, args: Record<string, unknown>, result: string]
  said: string
  /** The approval that the step needs before it starts. */
  approval?: { actionType: string; reason: string }
}

export function newTask(
  { key, agentKey, channel }: Pick<Conversation, 'key' | 'agentKey' | 'channel'>,
  goal: string,
  plan: TaskPlan,
  taskId = `task-${randomUUID()}`,
): Task {
  const now = new Date().toISOString()
  return {
    plan,
    events: [],
    detail: {
      task: {
        taskId,
        sessionKey: key,
        agentKey,
        channel,
        status: 'pending',
        mode: 'background',
        goal,
        progressPercent: 0,
        progressStep: 'admitted',
        planRevision: 1,
        createdAt: now,
        updatedAt: now,
      },
      steps: plan.steps.map(({ key: stepId, title }, at) => ({ stepId, title, sequence: at + 1, status: 'pending' })),
      attempts: [],
      approvals: [],
      blocker: null,
    },
  }
}

/** Runs the remaining steps. Ends early when a step needs an approval or is stopped, or when the task is cancelled. */
export async function workOn(stage: TaskStage, task: Task): Promise<void> {
  if (isOver(task)) return
  const { plan, detail } = task
  change(task, { status: 'in_progress' })
  tell(stage, task, 'claimed')
  for (const [index, planned] of plan.steps.entries()) {
    const step = detail.steps[index]
    if (!step || step.status === 'completed') continue
    const isApproved = detail.approvals.some((approval) => approval.status === 'approved')
    if (planned.approval && !isApproved) {
      askForApproval(task, planned.approval)
      return tell(stage, task, 'blocked', 'Waiting for an approval')
    }

    step.status = 'in_progress'
    const run = new Run({ ...stage, kind: 'execution_task', step: planned })
    const attempt = { attemptId: randomUUID(), strategy: planned.title, runId: run.id, status: 'in_progress' }
    detail.attempts.push(attempt)
    change(task, { currentStepKey: planned.key, progressStep: planned.key, activeRunId: run.id, lastRunId: run.id })
    tell(stage, task, 'updated')
    const outcome = await run.play(async () => {
      await run.think(`${planned.title}: look at what is there first. `)
      await run.call(...planned.call)
      await run.say(`${planned.said}\nEXECUTION_STEP_RESULT: {"status":"completed"}`)
    })
    attempt.status = outcome
    if (isOver(task)) return
    if (outcome !== 'completed') {
      step.status = 'pending'
      change(task, { status: 'stale' })
      return tell(stage, task, 'stale', 'The step was stopped')
    }
    Object.assign(step, { status: 'completed', outcome: planned.said })
    change(task, { progressPercent: Math.round(((index + 1) / plan.steps.length) * 100) })
    tell(stage, task, 'updated')
  }
  change(task, { status: 'completed', progressStep: '' })
  tell(stage, task, 'completed', 'All steps are done')
  const run = new Run({ ...stage, kind: 'announce' })
  await run.play(() => run.say(plan.summary))
}

/** Cancels a task, and stops the run of its current step. */
export function cancelTask(stage: TaskStage, task: Task, summary = 'Cancelled by the user') {
  change(task, { status: 'cancelled' })
  task.detail.blocker = null
  if (stage.conversation.run?.id === task.detail.task.activeRunId) stage.conversation.run?.stop()
  tell(stage, task, 'cancelled', summary)
}

export function change(task: Task, fields: Partial<ExecutionTask>) {
  Object.assign(task.detail.task, fields, { updatedAt: new Date().toISOString() })
}

/** Records an event of the task, and sends it to all clients. */
export function tell({ send }: Pick<TaskStage, 'send'>, task: Task, what: string, safeSummary?: string) {
  send(noteEvent(task, what, safeSummary), eventOf(task))
}

export function noteEvent({ events }: Task, what: string, safeSummary?: string): string {
  const eventType = `execution.task.${what}`
  events.push({ eventId: randomUUID(), eventType, safeSummary })
  return eventType
}

function eventOf({ detail: { task } }: Task) {
  return {
    task_id: task.taskId,
    session_key: task.sessionKey,
    channel: task.channel,
    agent_key: task.agentKey,
    status: task.status,
    mode: task.mode,
    goal: task.goal,
    progress_percent: task.progressPercent,
    progress_step: task.progressStep,
    run_id: task.activeRunId,
    timestamp: task.updatedAt,
  }
}

export function askForApproval(task: Task, approval: NonNullable<PlannedStep['approval']>) {
  task.detail.approvals.push({ ...approval, approvalId: randomUUID(), status: 'pending', actionDigest: randomUUID() })
  task.detail.blocker = { code: 'approval_required', safeSummary: approval.reason }
  change(task, { status: 'blocked', progressStep: 'awaiting_approval' })
}

function isOver({ detail }: Task): boolean {
  return detail.task.status === 'cancelled'
}
