import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DetailSkeleton } from '@/foundation/ui/detail-skeleton'
import { DialogFooter } from '@/foundation/ui/dialog'
import { ExactText } from '@/foundation/ui/exact-text'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { availableActions, type ExecutionTaskDetail, type ExecutionTaskEvent } from './execution-task'
import { StepMark, TaskDecision, TaskProgress, TaskStatus } from './execution-task-card'
import { displayLabel, taskLabel, taskStatusVariant } from './task-labels'
import { useExecutionTask, useTaskAction } from './use-execution-task'

interface ExecutionTaskDrawerProps {
  /** Still set while the dialog fades out. */
  taskId: string | undefined
  open: boolean
  onClose: () => void
}

/** The details and events of one execution task, with the buttons for the actions that it currently allows. */
export function ExecutionTaskDrawer({ taskId, open, onClose }: ExecutionTaskDrawerProps) {
  const { t } = useTexts('chat')
  return (
    <TitledDialog
      open={open}
      onOpenChange={(next) => !next && onClose()}
      size="2xl"
      title={t('executionTask.drawerTitle')}
      description={t('executionTask.drawerDescription')}
    >
      {taskId && <TaskDetail key={taskId} taskId={taskId} />}
    </TitledDialog>
  )
}

function TaskDetail({ taskId }: { taskId: string }) {
  const query = useExecutionTask(taskId)
  return (
    <DataState query={query} skeleton={<DetailSkeleton tabs={3} />}>
      {(detail) => (
        <>
          <TaskSummary detail={detail} />
          <TaskSections detail={detail} events={detail.events} />
          <TaskActions detail={detail} />
        </>
      )}
    </DataState>
  )
}

function TaskSummary({ detail: { task, blocker } }: { detail: ExecutionTaskDetail }) {
  const { t, tOr } = useTexts('chat')
  const step = taskLabel(tOr, 'executionTask.progress', task.progressStep)
  return (
    <section className="flex flex-col gap-2 rounded-lg border border-border bg-surface p-4">
      <div className="flex items-start gap-3">
        <p className="wrap-anywhere min-w-0 flex-1 font-medium">
          {displayLabel(task.goal) || t('executionTask.untitled')}
        </p>
        <StatusBadge
          status={taskStatusVariant(task.status)}
          label={taskLabel(tOr, 'executionTask.status', task.status)}
        />
      </div>
      <TaskProgress status={task.status} percent={task.progressPercent} />
      {step && <p className="text-muted-foreground text-sm">{t('executionTask.progressLabel', { step })}</p>}
      {blocker?.safeSummary && (
        <Alert tone="warning">
          <ExactText text={blocker.safeSummary} />
        </Alert>
      )}
    </section>
  )
}

function TaskSections({ detail, events }: { detail: ExecutionTaskDetail; events: ExecutionTaskEvent[] }) {
  const { t, tOr } = useTexts('chat')
  const { steps, attempts, approvals } = detail
  return (
    <>
      <Section title={t('executionTask.sections.steps')} empty={t('executionTask.emptySteps')}>
        {steps?.map((step) => (
          <Row
            key={step.stepId}
            title={displayLabel(step.title) || t('executionTask.untitledStep')}
            status={step.status}
            text={displayLabel(step.outcome)}
          />
        ))}
      </Section>
      <Section title={t('executionTask.sections.attempts')} empty={t('executionTask.emptyAttempts')}>
        {attempts?.map(({ attemptId, strategy, runId, status, safeSummary }) => (
          <Row
            key={attemptId}
            title={displayLabel(strategy) || runId || attemptId}
            status={status}
            text={displayLabel(safeSummary)}
          />
        ))}
      </Section>
      <Section title={t('executionTask.sections.approvals')} empty={t('executionTask.emptyApprovals')}>
        {approvals?.map(({ approvalId, actionType, status, reason }) => (
          <Row
            key={approvalId}
            title={displayLabel(actionType)}
            status={status}
            text={reason && <ExactText text={reason} />}
          />
        ))}
      </Section>
      <Section title={t('executionTask.sections.events')} empty={t('executionTask.emptyEvents')}>
        {events.map(({ eventId, eventType, safeSummary }) => (
          <Row
            key={eventId}
            title={taskLabel(tOr, 'executionTask.event', eventType)}
            text={displayLabel(safeSummary)}
          />
        ))}
      </Section>
    </>
  )
}

function Section({ title, empty, children }: { title: string; empty: string; children: ReactNode[] | undefined }) {
  return (
    <section className="flex flex-col gap-2">
      <h3 className="font-medium text-sm">{title}</h3>
      {children?.length ? (
        <ul className="flex flex-col divide-y divide-border rounded-lg border border-border bg-surface">{children}</ul>
      ) : (
        <p className="text-muted-foreground text-sm">{empty}</p>
      )}
    </section>
  )
}

function Row({ title, status, text }: { title: string; status?: string; text?: ReactNode }) {
  return (
    <li className="flex items-baseline gap-2.5 px-3 py-2">
      {status && <StepMark status={status} />}
      <div className="wrap-anywhere min-w-0 flex-1">
        <p>{title}</p>
        {text && <p className="text-muted-foreground text-sm">{text}</p>}
      </div>
      {status && <TaskStatus status={status} />}
    </li>
  )
}

function TaskActions({ detail }: { detail: ExecutionTaskDetail }) {
  const { t } = useTexts('chat')
  const act = useTaskAction(detail)
  const actions = availableActions(detail)
  if (!actions.length) return null
  return (
    <DialogFooter>
      {actions.includes('cancel') && (
        <Button type="button" variant="outline" loading={act.isPending} onClick={() => act.mutate('cancel')}>
          {t('executionTask.actions.cancel')}
        </Button>
      )}
      {actions.includes('resume') && (
        <Button type="button" loading={act.isPending} onClick={() => act.mutate('resume')}>
          {t('executionTask.actions.resume')}
        </Button>
      )}
      {actions.includes('approve') && <TaskDecision act={act} />}
    </DialogFooter>
  )
}
