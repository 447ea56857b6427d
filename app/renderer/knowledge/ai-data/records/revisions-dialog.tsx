import { History, RotateCcw } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DialogFooter } from '@/foundation/ui/dialog'
import { EmptyState } from '@/foundation/ui/empty-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import type { AIDataRecord } from '../ai-data'
import { AIDataTime } from '../ai-data-time'
import { AIDataStatusBadge } from '../dataset-status-cell'
import { MAX_VERSIONS, useAIDataRecordRevisions, useLatestRecord } from '../use-ai-data'

interface RevisionsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  datasetId: string
  record: AIDataRecord
  canWrite: boolean
  onRestore: (revision: number, latest: AIDataRecord) => Promise<void>
}

/** The earlier versions of a record, with sensitive values visible. Each can be restored. */
export function RevisionsDialog(props: RevisionsDialogProps) {
  const { open, onOpenChange, datasetId, record, canWrite, onRestore } = props
  const { t } = useTexts('ai-data')
  const query = useAIDataRecordRevisions(datasetId, record.id)
  const latest = useLatestRecord(datasetId, record) ?? record
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      title={t('dialogs.revisions.title')}
      description={t('dialogs.revisions.description')}
    >
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={4} />}
        errorTitle={t('states.errorTitle')}
        isEmpty={(revisions) => revisions.length === 0}
        empty={
          <EmptyState
            icon={History}
            title={t('dialogs.revisions.emptyTitle')}
            description={t('dialogs.revisions.emptyDescription')}
          />
        }
      >
        {(revisions) => (
          <>
            <ol className="flex flex-col gap-3">
              {revisions.map(({ id, revision, change_kind, status, created_at, payload }) => (
                <li key={id} className="flex flex-col gap-2 rounded-lg border border-border bg-surface p-3">
                  <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
                    <div className="min-w-0 flex-1">
                      <div className="flex flex-wrap items-center gap-x-3">
                        <h3 id={`revision-${id}`} className="font-medium text-sm">
                          {t('dialogs.revisions.revision', { revision })}
                        </h3>
                        <AIDataStatusBadge status={status} />
                      </div>
                      <p className="text-muted-foreground text-xs tabular-nums">
                        {change_kind || t('dialogs.revisions.unknownChange')} · <AIDataTime time={created_at} />
                      </p>
                    </div>
                    <Button
                      type="button"
                      variant="outline"
                      size="sm"
                      aria-describedby={`revision-${id}`}
                      disabled={!canWrite}
                      onClick={() => onRestore(revision, latest)}
                    >
                      <RotateCcw />
                      {t('actions.restoreRevision')}
                    </Button>
                  </div>
                  <pre className="wrap-anywhere max-h-56 overflow-y-auto whitespace-pre-wrap rounded-md border border-border bg-muted/60 px-3 py-2 font-mono text-xs">
                    {JSON.stringify(payload, null, 2)}
                  </pre>
                </li>
              ))}
            </ol>
            <TruncatedListNotice count={revisions.length} limit={MAX_VERSIONS} />
          </>
        )}
      </DataState>
      <DialogFooter>
        <Button type="button" variant="outline" onClick={() => onOpenChange(false)}>
          {t('actions.close')}
        </Button>
      </DialogFooter>
    </TitledDialog>
  )
}
