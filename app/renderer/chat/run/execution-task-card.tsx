import { Check, CircleCheck, Clock, ListChecks, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button, type ButtonLook } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DecisionButtons } from '@/foundation/ui/decision-buttons'
import { ExactText } from '@/foundation/ui/exact-text'
import { type Status, StatusBadge } from '@/foundation/ui/status-badge'
import { TONE_BADGE_CLASSES, TONE_DOT_CLASSES, type Tone } from '@/foundation/ui/tone'
import { type ExecutionTaskApproval, type ExecutionTaskEntry, waitingApproval } from './execution-task'
import { displayLabel, humanizeLabel, taskLabel, taskStatusVariant } from './task-labels'
import { useTaskAction } from './use-execution-task'

interface ExecutionTaskCardProps {
  entry: ExecutionTaskEntry
  onOpenDetails: (taskId: string) => void
}

/** A task in the timeline: its goal, progress, first steps and pending approval. */
export function ExecutionTaskCard({ entry, onOpenDetails }: ExecutionTaskCardProps) {
  const { t, tOr } = useTexts('chat')
  const { task, steps } = entry
  const progressStep = taskLabel(tOr, 'executionTask.progress', task.progressStep)
  const firstSteps = steps.toSorted((a, b) => a.sequence - b.sequence).slice(0, 3)
  const approval = waitingApproval(entry)
  const details = (
    <Button
      type="button"
      variant={approval ? 'ghost' : 'outline'}
      size="sm"
      className="self-start"
      onClick={() => onOpenDetails(task.taskId)}
    >
      {t('executionTask.viewDetails')}
    </Button>
  )
  return (
    <section
      aria-label={t('executionTask.cardTitle')}
      className={cn(
        'flex flex-col gap-3 rounded-lg border border-border bg-surface p-4',
        approval && 'border-warning-border shadow-sm',
      )}
    >
      <div className="flex items-start gap-3">
        <TaskIcon status={task.status} />
        <div className="min-w-0 flex-1">
          <p className="text-muted-foreground text-xs">{t('executionTask.cardTitle')}</p>
          <p className="wrap-anywhere font-medium">{displayLabel(task.goal) || t('executionTask.untitled')}</p>
        </div>
        <StatusBadge
          status={taskStatusVariant(task.status)}
          label={tOr(`executionTask.status.${task.status}`, task.status)}
        />
      </div>

      <div className="flex flex-col gap-1.5">
        <TaskProgress status={task.status} percent={task.progressPercent} />
        {humanizeLabel(task.progressStep) && (
          <p className="text-muted-foreground text-sm">{t('executionTask.progressLabel', { step: progressStep })}</p>
        )}
      </div>

      {firstSteps.length > 0 ? (
        <ol className="flex flex-col gap-1.5 text-sm">
          {firstSteps.map((step) => (
            <li
              key={step.stepId}
              className={cn('flex items-baseline gap-2', step.status === 'completed' && 'text-muted-foreground')}
            >
              <StepMark status={step.status} />
              <span className="wrap-anywhere min-w-0 flex-1">
                {displayLabel(step.title) || t('executionTask.untitledStep')}
              </span>
              <TaskStatus status={step.status} />
            </li>
          ))}
        </ol>
      ) : (
        <p className="text-muted-foreground text-sm">{t('executionTask.pendingPlan')}</p>
      )}

      {approval ? (
        <ApprovalRequest entry={entry} approval={approval}>
          {details}
        </ApprovalRequest>
      ) : (
        details
      )}
    </section>
  )
}

interface ApprovalRequestProps {
  entry: ExecutionTaskEntry
  approval: ExecutionTaskApproval
  /** Additional buttons. */
  children: ReactNode
}

/** The action that needs approval, with the buttons to decide. */
function ApprovalRequest({ entry, approval: { actionType, reason }, children }: ApprovalRequestProps) {
  const { t } = useTexts('chat')
  const act = useTaskAction(entry)
  return (
    <div className="-mx-4 -mb-4 flex flex-col gap-3 rounded-b-lg border-warning-border border-t bg-warning-muted px-4 py-3">
      <div>
        <p className="font-medium text-sm text-warning">{t('executionTask.needsApproval')}</p>
        <p>
          <ExactText text={reason?.trim() ? reason : displayLabel(actionType)} />
        </p>
      </div>
      <div className="flex flex-wrap gap-2">
        <TaskDecision act={act} size="sm" />
        {children}
      </div>
    </div>
  )
}

/** The buttons to approve or deny the action that a task is waiting for. */
export function TaskDecision({ act, size }: { act: ReturnType<typeof useTaskAction>; size?: ButtonLook['size'] }) {
  const { t } = useTexts('chat')
  return (
    <DecisionButtons
      size={size}
      loading={act.isPending}
      approveLabel={t('executionTask.actions.approve')}
      onApprove={() => act.mutate('approve')}
      denyLabel={t('executionTask.actions.deny')}
      onDeny={() => act.mutate('deny')}
    />
  )
}

/** The progress bar and its percentage. Values from the server are clamped to 0–100. */
export function TaskProgress({ status, percent }: { status: string; percent: number | undefined }) {
  const { t } = useTexts('chat')
  const shown = Math.round(Math.min(100, Math.max(0, percent ?? 0)))
  return (
    <div className="flex items-center gap-3">
      <div
        role="progressbar"
        aria-label={t('executionTask.cardTitle')}
        aria-valuenow={shown}
        aria-valuemin={0}
        aria-valuemax={100}
        className="h-1.5 flex-1 overflow-hidden rounded-full bg-muted"
      >
        <div
          className={cn('h-full rounded-full transition-[width] duration-500', TONE_DOT_CLASSES[toneOf(status)])}
          style={{ width: `${shown}%` }}
        />
      </div>
      <span className="w-10 text-right text-muted-foreground text-sm tabular-nums">{shown}%</span>
    </div>
  )
}

/** Completed steps have a tick, all others a dot in the colour of their status. */
export function StepMark({ status }: { status: string }) {
  if (status === 'completed')
    return <Check aria-hidden className="size-3.5 shrink-0 translate-y-0.5 text-muted-foreground" />
  return (
    <span
      aria-hidden
      className={cn('mx-1 size-1.5 shrink-0 -translate-y-0.5 rounded-full', TONE_DOT_CLASSES[toneOf(status)])}
    />
  )
}

/** The status of a task or step. Only statuses that need attention are shown as a badge. */
export function TaskStatus({ status }: { status: string }) {
  const { tOr } = useTexts('chat')
  const variant = taskStatusVariant(status)
  const label = taskLabel(tOr, 'executionTask.status', status)
  if (variant === 'warning' || variant === 'error') return <StatusBadge status={variant} label={label} />
  return <span className="shrink-0 text-muted-foreground text-xs">{label}</span>
}

function TaskIcon({ status }: { status: string }) {
  const Icon =
    status === 'completed'
      ? CircleCheck
      : status === 'failed' || status === 'blocked'
        ? TriangleAlert
        : status === 'pending'
          ? Clock
          : ListChecks
  return (
    <span
      aria-hidden
      className={cn(
        'flex size-8 shrink-0 items-center justify-center rounded-md border',
        TONE_BADGE_CLASSES[toneOf(status)],
      )}
    >
      <Icon className="size-4" />
    </span>
  )
}

const TONES: Record<Status, Tone> = {
  success: 'success',
  warning: 'warning',
  error: 'danger',
  info: 'info',
  default: 'neutral',
}

function toneOf(status: string): Tone {
  return TONES[taskStatusVariant(status)]
}
