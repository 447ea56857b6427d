import { RotateCcw } from 'lucide-react'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { KnowledgeSource, KnowledgeVersion, KnowledgeVersionList } from '../knowledge-source'
import { KnowledgeEmptyState } from '../knowledge-states'

interface KnowledgeVersionHistoryProps {
  source: KnowledgeSource
  history: KnowledgeVersionList
  /** Rejects after showing the error. Undefined if the user isn't allowed to restore versions. */
  onRestore?: (version: KnowledgeVersion) => Promise<unknown>
}

/** The versions of a source, newest first. Restoring one creates a new version from it. */
export function KnowledgeVersionHistory({ source, history, onRestore }: KnowledgeVersionHistoryProps) {
  const { t } = useTexts('knowledge')
  const restoration = useDialog<KnowledgeVersion>()
  const { isWaiting: isRestoring, waitFor } = usePendingPromise()
  const versions = [...(history.versions ?? [])].sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at))
  const titleOf = (version: KnowledgeVersion) => version.title || source.title
  const chosen = restoration.subject

  function restore() {
    const restored = chosen && onRestore?.(chosen)
    waitFor(restored?.catch(() => {}))
    return restored
  }

  if (versions.length === 0)
    return <KnowledgeEmptyState title={t('history.emptyTitle')} description={t('history.emptyDescription')} />
  return (
    <>
      <RowList>
        {versions.map((version) => {
          const isCurrent = version.state === 'current' || version.id === history.current_version_id
          return (
            <ListRow
              key={version.id}
              title={titleOf(version)}
              details={<VersionDetails version={version} />}
              status={<VersionBadges version={version} isCurrent={isCurrent} />}
              actions={
                onRestore && (
                  <Button
                    type="button"
                    variant="outline"
                    size="sm"
                    disabled={isCurrent}
                    onClick={() => restoration.open(version)}
                  >
                    <RotateCcw />
                    {isRestoring && version.id === chosen?.id ? t('history.restoring') : t('history.restore')}
                  </Button>
                )
              }
            />
          )
        })}
      </RowList>
      <ConfirmDialog
        {...restoration.dialog}
        title={t('history.confirmTitle')}
        description={
          <>
            {t('history.confirmDescription')}
            {chosen && (
              <strong className="mt-1.5 block font-medium text-foreground">
                {titleOf(chosen)} · v{chosen.version_number}
              </strong>
            )}
          </>
        }
        confirmLabel={t('history.confirm')}
        onConfirm={restore}
      />
    </>
  )
}

function VersionDetails({ version }: { version: KnowledgeVersion }) {
  const { t } = useTexts('knowledge')
  const status = version.state || version.lifecycle_status
  return (
    <>
      <span>
        {t('history.createdAt')}: <LocalTime date={version.created_at} form="smart" />
      </span>
      {status && (
        <span>
          {t('sources.columns.status')}: {status}
        </span>
      )}
      {version.failure_code && (
        <span className="wrap-anywhere text-danger">
          {t('ingestion.status.failed')}: {version.failure_code}
        </span>
      )}
    </>
  )
}

function VersionBadges({ version, isCurrent }: { version: KnowledgeVersion; isCurrent: boolean }) {
  const { t } = useTexts('knowledge')
  const { lifecycle_status: lifecycle } = version
  return (
    <span className="flex flex-wrap gap-1.5">
      <Badge variant="outline">v{version.version_number}</Badge>
      {isCurrent && <Badge variant="success">{t('history.current')}</Badge>}
      {(lifecycle === 'pending' || lifecycle === 'processing') && (
        <Badge variant="warning">{t('ingestion.status.pending')}</Badge>
      )}
      {lifecycle === 'failed' && <Badge variant="destructive">{t('ingestion.status.failed')}</Badge>}
    </span>
  )
}
