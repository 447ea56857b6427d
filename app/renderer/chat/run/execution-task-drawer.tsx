import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useState } from 'react'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'
import { DetailSkeleton } from '@/foundation/ui/skeleton'
import { StatusBadge } from '@/foundation/ui/status-badge'
import {
  type ExecutionTaskDetail,
  type ExecutionTaskEvent,
  type ExecutionTaskEventPayload,
  isTerminalTaskStatus,
} from './execution-task'
import { StepDot, TaskProgress } from './execution-task-card'
import { displayLabel, taskLabel, taskStatusVariant } from './task-labels'

interface ExecutionTaskDrawerProps {
  taskId: string | null
  open: boolean
  onClose: () => void
}

/** One execution task with everything that happened in it, and what may be done about it now. */
export function ExecutionTaskDrawer({ taskId, open, onClose }: ExecutionTaskDrawerProps) {
  const { t } = useTexts('chat', 'common')
  // The content stays while the window fades away.
  const [shownId, setShownId] = useState(taskId)
  if (taskId && taskId !== shownId) setShownId(taskId)
  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()}>
      <DialogContent className="max-w-2xl">
        <DialogHeader>
          <DialogTitle>{t('executionTask.drawerTitle')}</DialogTitle>
          <DialogDescription>{t('executionTask.drawerDescription')}</DialogDescription>
        </DialogHeader>
        {shownId && <TaskDetail key={shownId} taskId={shownId} />}
      </DialogContent>
    </Dialog>
  )
}

function TaskDetail({ taskId }: { taskId: string }) {
  const ws = useWs()
  const connected = useAuthStore((state) => state.connected)
  const query = useQuery({
    queryKey: ['execution-task', taskId],
    enabled: connected,
    retry: false,
    staleTime: 0,
    gcTime: 0,
    queryFn: async () => {
      const [detail, { events = [] }] = await Promise.all([
        ws.call<ExecutionTaskDetail>(GATEWAY_METHODS.EXECUTION_TASKS_GET, { taskId }),
        ws.call<{ events?: ExecutionTaskEvent[] }>(GATEWAY_METHODS.EXECUTION_TASKS_EVENTS, {
          taskId,
          limit: 100,
          offset: 0,
        }),
      ])
      return { ...detail, events }
    },
  })
  useWsEvent('*', (name, payload) => {
    const isThisTask = (payload as ExecutionTaskEventPayload | null)?.task_id === taskId
    if (isThisTask && name.startsWith('execution.task.')) query.refetch()
  })
  const reload = async () => {
    const { error } = await query.refetch()
    if (error) throw error
  }

  return (
    <DataState query={query} skeleton={<DetailSkeleton tabs={3} />}>
      {(detail) => (
        <>
          <TaskSummary detail={detail} />
          <TaskSections detail={detail} events={detail.events} />
          <TaskActions detail={detail} onDone={reload} />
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
      {blocker?.safeSummary && <Alert tone="warning">{blocker.safeSummary}</Alert>}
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
            text={step.outcome}
          />
        ))}
      </Section>
      <Section title={t('executionTask.sections.attempts')} empty={t('executionTask.emptyAttempts')}>
        {attempts?.map(({ attemptId, strategy, runId, status, safeSummary }) => (
          <Row
            key={attemptId}
            title={displayLabel(strategy) || runId || attemptId}
            status={status}
            text={safeSummary}
          />
        ))}
      </Section>
      <Section title={t('executionTask.sections.approvals')} empty={t('executionTask.emptyApprovals')}>
        {approvals?.map(({ approvalId, actionType, status, reason }) => (
          <Row key={approvalId} title={displayLabel(actionType)} status={status} text={reason} />
        ))}
      </Section>
      <Section title={t('executionTask.sections.events')} empty={t('executionTask.emptyEvents')}>
        {events.map(({ eventId, eventType, safeSummary }) => (
          <Row key={eventId} title={taskLabel(tOr, 'executionTask.event', eventType)} text={safeSummary} />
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

function Row({ title, status, text }: { title: string; status?: string; text?: string }) {
  const { tOr } = useTexts('chat')
  return (
    <li className="flex items-baseline gap-2.5 px-3 py-2">
      <StepDot status={status ?? ''} />
      <div className="wrap-anywhere min-w-0 flex-1">
        <p>{title}</p>
        {text && <p className="text-muted-foreground text-sm">{displayLabel(text)}</p>}
      </div>
      {status && (
        <StatusBadge status={taskStatusVariant(status)} label={taskLabel(tOr, 'executionTask.status', status)} />
      )}
    </li>
  )
}

type Action = 'cancel' | 'resume' | 'approve' | 'deny'

const METHODS: Record<Action, string> = {
  cancel: GATEWAY_METHODS.EXECUTION_TASKS_CANCEL,
  resume: GATEWAY_METHODS.EXECUTION_TASKS_RESUME,
  approve: GATEWAY_METHODS.EXECUTION_TASKS_APPROVE,
  deny: GATEWAY_METHODS.EXECUTION_TASKS_DENY,
}

function TaskActions({ detail, onDone }: { detail: ExecutionTaskDetail; onDone: () => Promise<void> }) {
  const { t } = useTexts('chat')
  const ws = useWs()
  const [running, setRunning] = useState<Action | null>(null)
  const { taskId } = detail.task
  const approval = pendingApproval(detail)
  const actions = availableActions(detail)
  if (!actions.length) return null

  const run = async (action: Action) => {
    setRunning(action)
    const decision = approval && { approvalId: approval.approvalId, expectedActionDigest: approval.actionDigest }
    try {
      await ws.call(METHODS[action], { taskId, ...((action === 'approve' || action === 'deny') && decision) })
      await onDone()
      toast.success(t('executionTask.toast.updated'))
    } catch (error) {
      toast.error(t('executionTask.toast.updateFailed'), getErrorMessage(error))
    }
    setRunning(null)
  }

  return (
    <DialogFooter>
      {actions.map((action) => (
        <Button
          key={action}
          type="button"
          variant={action === 'approve' || action === 'resume' ? 'default' : 'outline'}
          disabled={running !== null}
          onClick={() => run(action)}
        >
          {t(`executionTask.actions.${action}`)}
        </Button>
      ))}
    </DialogFooter>
  )
}

function pendingApproval({ approvals }: ExecutionTaskDetail) {
  return approvals?.find((approval) => approval.status === 'pending')
}

/** What a task allows at the moment. One that waits for an approval goes on by that approval alone. */
export function availableActions(detail: ExecutionTaskDetail): Action[] {
  const { task, blocker } = detail
  const approval = pendingApproval(detail)
  const waitsForApproval = !!approval || ['approval_required', 'action_approval_required'].includes(blocker?.code ?? '')
  const isHalted = task.status === 'blocked' || task.status === 'stale'
  return [
    ...(isTerminalTaskStatus(task.status) ? [] : (['cancel'] as const)),
    ...(isHalted && !waitsForApproval ? (['resume'] as const) : []),
    ...(approval ? (['deny', 'approve'] as const) : []),
  ]
}
