import { RotateCw, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Disclosure } from '@/foundation/ui/disclosure'
import { Fact, Facts } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { useKnowledgeLabels } from '../knowledge-labels'
import type { KnowledgeJobSummary, KnowledgeSource, KnowledgeStage, KnowledgeStatus } from '../knowledge-source'
import { isProviderErrorCode, isStageAwaitingRetry, jobBadgeVariant, jobSummaryOf } from './ingestion'

interface KnowledgeProcessingPanelProps {
  source: KnowledgeSource
  status: KnowledgeStatus
  /** Undefined if the user isn't allowed to retry. */
  onRetry?: () => Promise<void>
  isRetrying: boolean
}

/** The progress of processing a source, and its errors. */
export function KnowledgeProcessingPanel({ source, status, onRetry, isRetrying }: KnowledgeProcessingPanelProps) {
  const { t } = useTexts('knowledge')
  const { processingText } = useKnowledgeLabels()
  const { job, current_version: current, pending_versions: pending, stages } = status
  const summary = jobSummaryOf(status)
  const errorCode = summary?.last_error_code || job?.last_error_code
  const needsRetry =
    summary?.status === 'retryable' ||
    summary?.status === 'failed' ||
    ['stale', 'missing', 'failed'].includes(source.status)
  const retryButton = onRetry && needsRetry && (
    <Button type="button" variant="outline" size="sm" className="w-fit" loading={isRetrying} onClick={onRetry}>
      <RotateCw />
      {t('actions.retry')}
    </Button>
  )

  return (
    <div className="flex flex-col gap-4">
      <Box title={t('ingestion.progress')} action={retryButton}>
        <KnowledgeJobStatusBadge summary={summary} />
        {summary && (
          <span className="text-muted-foreground tabular-nums">
            {t('ingestion.attempts')}: {summary.attempts ?? 0}/{summary.max_attempts ?? 0}
          </span>
        )}
      </Box>
      {current && (
        <Box title={t('ingestion.currentVersion')}>
          <Badge variant="outline">v{current.version_number}</Badge>
        </Box>
      )}
      {!!pending?.length && (
        <Box title={t('ingestion.pendingUpdates')}>
          {pending.map(({ id, version_number, lifecycle_status = '' }) => (
            <Badge key={id} variant="warning">
              v{version_number} · {processingText(lifecycle_status)}
            </Badge>
          ))}
        </Box>
      )}
      {errorCode && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertTitle>{t('ingestion.needsAttention')}</AlertTitle>
          <AlertDescription className="font-medium">
            <ErrorText code={errorCode} />
          </AlertDescription>
          <AlertDescription>
            {t(isProviderErrorCode(errorCode) ? 'ingestion.remediationProvider' : 'ingestion.remediation')}
          </AlertDescription>
          {retryButton && <span className="mt-1.5">{retryButton}</span>}
        </Alert>
      )}
      {!!stages?.length && (
        <RowList>
          {stages.map((stage, index) => (
            <StageRow key={stage.id || `${stage.stage_name ?? stage.stage}-${index}`} stage={stage} />
          ))}
        </RowList>
      )}
      {job && (
        <Disclosure label={t('detail.technical')}>
          <Facts>
            <Fact label={t('ingestion.pipeline')}>{job.pipeline_version}</Fact>
            <Fact label={t('sources.columns.updated')}>{job.updated_at}</Fact>
          </Facts>
        </Disclosure>
      )}
    </div>
  )
}

function Box({ title, action, children }: { title: string; action?: ReactNode; children: ReactNode }) {
  return (
    <section className="flex flex-wrap items-center justify-between gap-2 rounded-lg border border-border bg-surface px-3 py-2.5 text-sm">
      <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5">
        <h3 className="font-medium">{title}</h3>
        {children}
      </div>
      {action}
    </section>
  )
}

function KnowledgeJobStatusBadge({ summary }: { summary: KnowledgeJobSummary | undefined }) {
  const { t } = useTexts('knowledge')
  const { processingText } = useKnowledgeLabels()
  if (!summary) return <Badge variant="secondary">{t('ingestion.notStarted')}</Badge>
  return <Badge variant={jobBadgeVariant(summary.status)}>{processingText(summary.status)}</Badge>
}

/**
 * Codes that begin with "knowledge_" are for rejected requests. Their texts don't fit here, so the code itself is
 * shown.
 */
function ErrorText({ code }: { code: string }) {
  const { tOr } = useTexts('knowledge')
  return code.startsWith('knowledge_') ? code : tOr(`errors.${code}`, code)
}

function StageRow({ stage }: { stage: KnowledgeStage }) {
  const { t } = useTexts('knowledge')
  const { processingText } = useKnowledgeLabels()
  const { status, error_code: errorCode, next_attempt_at: nextAttempt, attempt, max_attempts: maxAttempts } = stage
  return (
    <ListRow
      title={stage.stage_name || stage.stage || ''}
      details={
        <>
          <span>{processingText(status)}</span>
          {errorCode && (
            <span className="wrap-anywhere text-danger">
              {t('ingestion.errorCode')}: <ErrorText code={errorCode} />
            </span>
          )}
          {nextAttempt && isStageAwaitingRetry(status) && (
            <span>
              {t('ingestion.nextRetry')}: <LocalTime date={nextAttempt} />
            </span>
          )}
        </>
      }
      facts={
        attempt !== undefined && (
          <Badge variant="outline">
            {attempt}/{maxAttempts}
          </Badge>
        )
      }
    />
  )
}
