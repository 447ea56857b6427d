import { CircleCheck, Clock, ListChecks, TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { type Status, StatusBadge } from '@/foundation/ui/status-badge'
import { TONE_BADGE_CLASSES, TONE_DOT_CLASSES, type Tone } from '@/foundation/ui/tone'
import type { ExecutionTaskEntry } from './execution-task'
import { displayLabel, humanizeLabel, taskLabel, taskStatusVariant } from './task-labels'

interface ExecutionTaskCardProps {
  entry: ExecutionTaskEntry
  onOpenDetails: (taskId: string) => void
}

/** A task in the timeline: its goal, how far it has come, and its first steps. */
export function ExecutionTaskCard({ entry: { task, steps }, onOpenDetails }: ExecutionTaskCardProps) {
  const { t, tOr } = useTexts('chat')
  const progressStep = taskLabel(tOr, 'executionTask.progress', task.progressStep)
  const firstSteps = steps.toSorted((a, b) => a.sequence - b.sequence).slice(0, 3)
  return (
    <section
      aria-label={t('executionTask.cardTitle')}
      className="flex flex-col gap-3 rounded-lg border border-border bg-surface p-4"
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
            <li key={step.stepId} className="flex items-baseline gap-2">
              <StepDot status={step.status} />
              <span className="wrap-anywhere min-w-0 flex-1">
                {displayLabel(step.title) || t('executionTask.untitledStep')}
              </span>
              <span className="shrink-0 text-muted-foreground">
                {taskLabel(tOr, 'executionTask.status', step.status)}
              </span>
            </li>
          ))}
        </ol>
      ) : (
        <p className="text-muted-foreground text-sm">{t('executionTask.pendingPlan')}</p>
      )}

      <Button
        type="button"
        variant="outline"
        size="sm"
        className="self-start"
        onClick={() => onOpenDetails(task.taskId)}
      >
        {t('executionTask.viewDetails')}
      </Button>
    </section>
  )
}

/** The bar and its number; what a server sends beyond 0 to 100 is cut. */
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

export function StepDot({ status }: { status: string }) {
  return (
    <span
      aria-hidden
      className={cn('size-1.5 shrink-0 -translate-y-0.5 rounded-full', TONE_DOT_CLASSES[toneOf(status)])}
    />
  )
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
