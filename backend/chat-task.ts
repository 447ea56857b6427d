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
interface TaskContext {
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
      steps: plan.steps.map(({ key: stepId, title }, index) => ({
        stepId,
        title,
        sequence: index + 1,
        status: 'pending',
      })),
      attempts: [],
      approvals: [],
      blocker: null,
    },
  }
}

/** Runs the remaining steps. Ends early when a step needs an approval or is stopped, or when the task is cancelled. */
export async function runTask(context: TaskContext, task: Task): Promise<void> {
  if (isCancelled(task)) return
  const { plan, detail } = task
  updateTask(task, { status: 'in_progress' })
  publishEvent(context, task, 'claimed')
  for (const [index, planned] of plan.steps.entries()) {
    const step = detail.steps[index]
    if (!step || step.status === 'completed') continue
    const isApproved = detail.approvals.some((approval) => approval.status === 'approved')
    if (planned.approval && !isApproved) {
      askForApproval(task, planned.approval)
      return publishEvent(context, task, 'blocked', 'Waiting for an approval')
    }

    step.status = 'in_progress'
    const run = new Run({ ...context, kind: 'execution_task', step: planned })
    const attempt = { attemptId: randomUUID(), strategy: planned.title, runId: run.id, status: 'in_progress' }
    detail.attempts.push(attempt)
    updateTask(task, { currentStepKey: planned.key, progressStep: planned.key, activeRunId: run.id, lastRunId: run.id })
    publishEvent(context, task, 'updated')
    const outcome = await run.play(async () => {
      await run.think(`${planned.title}: look at what is there first. `)
      await run.call(...planned.call)
      await run.say(`${planned.said}\nEXECUTION_STEP_RESULT: {"status":"completed"}`)
    })
    attempt.status = outcome
    if (isCancelled(task)) return
    if (outcome !== 'completed') {
      step.status = 'pending'
      updateTask(task, { status: 'stale' })
      return publishEvent(context, task, 'stale', 'The step was stopped')
    }
    Object.assign(step, { status: 'completed', outcome: planned.said })
    updateTask(task, { progressPercent: Math.round(((index + 1) / plan.steps.length) * 100) })
    publishEvent(context, task, 'updated')
  }
  updateTask(task, { status: 'completed', progressStep: '' })
  publishEvent(context, task, 'completed', 'All steps are done')
  const run = new Run({ ...context, kind: 'announce' })
  await run.play(() => run.say(plan.summary))
}

/** Cancels a task, and stops the run of its current step. */
export function cancelTask(context: TaskContext, task: Task, summary = 'Cancelled by the user') {
  updateTask(task, { status: 'cancelled' })
  task.detail.blocker = null
  if (context.conversation.run?.id === task.detail.task.activeRunId) context.conversation.run?.stop()
  publishEvent(context, task, 'cancelled', summary)
}

export function updateTask(task: Task, fields: Partial<ExecutionTask>) {
  Object.assign(task.detail.task, fields, { updatedAt: new Date().toISOString() })
}

/** Records an event of the task, and sends it to all clients. */
export function publishEvent({ send }: Pick<TaskContext, 'send'>, task: Task, what: string, safeSummary?: string) {
  send(recordEvent(task, what, safeSummary), eventOf(task))
}

export function recordEvent({ events }: Task, what: string, safeSummary?: string): string {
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
  updateTask(task, { status: 'blocked', progressStep: 'awaiting_approval' })
}

function isCancelled({ detail }: Task): boolean {
  return detail.task.status === 'cancelled'
}
