import { CircleCheck, TriangleAlert, WandSparkles } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { agentPath, ROUTES } from '@/foundation/routes'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { ProgressStepList } from '@/foundation/ui/progress-step-list'
import type { AgentSummon, SummonCreatedAgent } from './use-agent-summon'

interface SummonStatusPanelProps {
  summon: AgentSummon
  /** Returns to the form with the previous input. */
  onAdjust: () => void
  /** Returns to an empty form. */
  onStartOver: () => void
}

/** Shows the progress and the outcome of a job that creates a team. */
export function SummonStatusPanel({ summon, onAdjust, onStartOver }: SummonStatusPanelProps) {
  const { t } = useTexts('import-export')
  const { steps, elapsed, error, result } = summon
  // After a cancellation some agents may exist, and the server may not even have noticed it.
  const status = summon.isCutShort ? 'interrupted' : error?.phase === 'cancelled' ? 'cancelled' : summon.status
  usePublishRecordName(t('summon.title'))
  const { title, description } = HEADINGS[status === 'idle' ? 'running' : status]
  const Icon = status === 'complete' ? CircleCheck : WandSparkles
  const leftovers = error?.partial_success ? createdIn(error) : []

  return (
    <div className="mx-auto flex w-full max-w-2xl flex-col gap-5 rounded-lg border border-border bg-surface p-4 sm:p-6">
      <div role="status" className="flex items-start gap-3">
        <span className={cn('flex size-10 shrink-0 items-center justify-center rounded-lg', ICON_CLASSES[status])}>
          <Icon aria-hidden className="size-5" />
        </span>
        <div className="min-w-0">
          <h1 ref={focus} tabIndex={-1} className="font-semibold text-lg outline-none">
            {t(title)}
          </h1>
          <p className="text-muted-foreground text-sm">{t(description)}</p>
        </div>
      </div>
      <ProgressStepList steps={steps} elapsed={elapsed} />
      {status === 'running' && (
        <>
          <p className="flex items-center gap-2 text-sm text-warning">
            <TriangleAlert aria-hidden className="size-4 shrink-0" />
            {t('summon.runningWarning')}
          </p>
          <Actions>
            <Button type="button" variant="outline" onClick={summon.cancel}>
              {t('summon.cancel')}
            </Button>
          </Actions>
        </>
      )}
      {status === 'complete' && (
        <>
          <div className="flex flex-wrap items-center gap-2 text-sm">
            <Badge variant="success">{t('summon.resultBadge')}</Badge>
            <h2 className="font-medium">{t('summon.resultCount', { count: createdIn(result).length })}</h2>
          </div>
          <CreatedAgents agents={createdIn(result)} />
          <Actions>
            <BackToList />
            <Button type="button" onClick={onStartOver}>
              {t('summon.newSession')}
            </Button>
          </Actions>
        </>
      )}
      {status === 'error' && (
        <Alert variant="destructive" icon={<TriangleAlert />}>
          <AlertDescription>{error?.detail}</AlertDescription>
        </Alert>
      )}
      {status === 'error' && leftovers.length > 0 && <PartialFailure created={leftovers} summon={summon} />}
      {(status === 'interrupted' || status === 'cancelled' || (status === 'error' && leftovers.length === 0)) && (
        <Actions>
          <BackToList />
          <Button type="button" variant="outline" onClick={onStartOver}>
            {t('summon.resetForm')}
          </Button>
          <Button type="button" onClick={onAdjust}>
            {t('summon.adjust')}
          </Button>
        </Actions>
      )}
    </div>
  )
}

/** The button that started the job was removed with the form, so the heading gets the focus. */
const focus = (heading: HTMLElement | null) => heading?.focus()

const ICON_CLASSES = {
  idle: 'bg-brand-muted text-brand',
  running: 'bg-brand-muted text-brand',
  complete: 'bg-success-muted text-success',
  interrupted: 'bg-warning-muted text-warning',
  cancelled: 'bg-warning-muted text-warning',
  error: 'bg-danger-muted text-danger',
}

const HEADINGS = {
  running: { title: 'summon.runningTitle', description: 'summon.runningDesc' },
  complete: { title: 'summon.doneTitle', description: 'summon.doneDesc' },
  interrupted: { title: 'summon.partialTitle', description: 'summon.cutShort' },
  cancelled: { title: 'summon.partialTitle', description: 'summon.cancelled' },
  error: { title: 'summon.errorTitle', description: 'summon.errorDesc' },
} as const

function createdIn(outcome: { created?: unknown } | null): SummonCreatedAgent[] {
  return Array.isArray(outcome?.created) ? outcome.created : []
}

/** Some agents were created before the job failed. The user can keep them or delete them all. */
function PartialFailure({ created, summon }: { created: SummonCreatedAgent[]; summon: AgentSummon }) {
  const { t } = useTexts('import-export')
  const navigate = useNavigate()
  const { deleteCreated, reset } = summon
  const [failure, setFailure] = useState('')

  function cleanUp() {
    setFailure('')
    // `reset` returns to the form with the previous input.
    deleteCreated.mutateAsync(created).then(reset, (error) => setFailure(getMutationErrorMessage(error)))
  }

  return (
    <>
      <Alert tone="warning" icon={<TriangleAlert />}>
        <AlertTitle>{t('summon.partialTitle')}</AlertTitle>
        <AlertDescription>{t('summon.partialDesc', { count: created.length })}</AlertDescription>
      </Alert>
      <CreatedAgents agents={created} withStatus />
      {failure && (
        <Alert variant="destructive" icon={<TriangleAlert />}>
          <AlertDescription>{failure}</AlertDescription>
        </Alert>
      )}
      <Actions>
        <Button
          type="button"
          variant="outline"
          disabled={deleteCreated.isPending}
          onClick={() => navigate(ROUTES.AGENTS, { replace: true })}
        >
          {t('summon.keepCreated')}
        </Button>
        <Button type="button" variant="destructive-outline" disabled={deleteCreated.isPending} onClick={cleanUp}>
          {deleteCreated.isPending ? t('summon.cleanupRunning') : t('summon.deleteAllCreated')}
        </Button>
      </Actions>
    </>
  )
}

function CreatedAgents({ agents, withStatus }: { agents: SummonCreatedAgent[]; withStatus?: boolean }) {
  const { t, tOr } = useTexts('import-export')
  if (agents.length === 0) return null
  return (
    <ul className="divide-y divide-border rounded-lg border border-border">
      {agents.map(({ agent_id, agent_key, display_name, role_key, status }) => (
        <li key={agent_id ?? agent_key} className="flex items-center justify-between gap-4 px-3 py-2 text-sm">
          <span className="min-w-0">
            <span className="wrap-anywhere block font-medium">{display_name || agent_key}</span>
            <span className="wrap-anywhere block text-muted-foreground text-xs">
              {[agent_key, role_key && tOr(`summon.roleLabels.${role_key}`, role_key), withStatus && status]
                .filter(Boolean)
                .join(' · ')}
            </span>
          </span>
          {agent_id && (
            <Link to={agentPath(agent_id)} className={buttonClasses({ variant: 'outline', size: 'sm' })}>
              {t('summon.openAgent')}
            </Link>
          )}
        </li>
      ))}
    </ul>
  )
}

function BackToList() {
  const { t } = useTexts('import-export')
  return (
    <Link to={ROUTES.AGENTS} className={buttonClasses({ variant: 'outline' })}>
      {t('summon.backToList')}
    </Link>
  )
}

function Actions({ children }: { children: ReactNode }) {
  return <div className="flex flex-wrap justify-end gap-2">{children}</div>
}
