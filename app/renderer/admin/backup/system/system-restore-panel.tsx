import { Info, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { OperationFacts, OperationView, OperationWarnings } from '@/admin/streamed-operations/operation-view'
import type { StreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { FilePicker, SelectedFile } from '@/foundation/files/file-picker'
import { CheckboxField } from '@/foundation/form/checkbox-field'
import { formatBytes } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { RecoveryNotice } from '../recovery-notice'
import { useBackupPreflight } from '../use-backup-preflight'

export interface SystemRestoreResult {
  dry_run?: boolean
  database_restored?: boolean | string
  files_extracted?: number
  bytes_extracted?: number
  schema_version?: string | number
  warnings?: string[] | null
}

const INITIAL_OPTIONS = { restoreDb: true, restoreFiles: true, dryRun: false }

interface SystemRestorePanelProps {
  restore: StreamedOperation<SystemRestoreResult>
  /** Whether a backup is running. */
  isBlocked: boolean
}

/** Restores the whole installation from an archive. */
export function SystemRestorePanel({ restore, isBlocked }: SystemRestorePanelProps) {
  const { t } = useTexts('backup')
  const preflight = useBackupPreflight()
  const [file, setFile] = useState<File>()
  const [options, setOptions] = useState(INITIAL_OPTIONS)
  const [isConfirming, setConfirming] = useState(false)

  // Without `psql` the server can only preview a restore of the database.
  const isDbLocked = preflight.data?.psql_available === false && !options.dryRun
  // Stays off until the user selects it again, even if `psql` becomes available.
  if (isDbLocked && options.restoreDb) setOptions({ ...options, restoreDb: false })
  const { restoreDb, restoreFiles, dryRun } = options

  function startOver() {
    setFile(undefined)
    setOptions(INITIAL_OPTIONS)
    restore.reset()
  }

  function start() {
    const query = { stream: true, skip_db: !restoreDb, skip_files: !restoreFiles, dry_run: dryRun }
    if (file) void restore.post('/v1/system/restore', query, { archive: file })
  }

  const isComplete = restore.status === 'complete' && restore.result
  if (restore.status === 'running' || restore.status === 'error' || isComplete)
    return (
      <div className="max-w-3xl">
        <OperationView
          operation={restore}
          headings={{
            running: t('restore.running'),
            complete: t('restore.complete'),
            error: t('restore.errorTitle'),
          }}
          runningNote={t('restore.doNotClose')}
          actions={
            <Button type="button" variant="outline" onClick={startOver}>
              {t(restore.status === 'error' ? 'restore.tryAgain' : 'restore.newRestore')}
            </Button>
          }
        >
          {restore.result && <RestoreSummary result={restore.result} />}
        </OperationView>
      </div>
    )

  return (
    <div className="flex max-w-3xl flex-col gap-4">
      <RecoveryNotice />
      <Alert variant="destructive" icon={<TriangleAlert />}>
        <AlertDescription>{t('restore.warning')}</AlertDescription>
      </Alert>
      {!file ? (
        <FilePicker
          label={t('restore.dropzone')}
          hint={t('restore.dropzoneHint')}
          accept=".tar.gz,.gz"
          onPick={setFile}
        />
      ) : (
        <>
          <SelectedFile file={file} />
          <div className="flex flex-col gap-3">
            <CheckboxField
              label={t('restore.options.restoreDb')}
              hint={isDbLocked && <span className="text-warning">{t('restore.options.dbDisabled')}</span>}
              disabled={isDbLocked}
              value={restoreDb}
              onChange={(value) => setOptions({ ...options, restoreDb: value })}
            />
            <CheckboxField
              label={t('restore.options.restoreFiles')}
              value={restoreFiles}
              onChange={(value) => setOptions({ ...options, restoreFiles: value })}
            />
            <CheckboxField
              label={t('restore.options.dryRun')}
              value={dryRun}
              onChange={(value) => setOptions({ ...options, dryRun: value })}
            />
            {!restoreDb && !restoreFiles && <p className="text-danger text-sm">{t('restore.options.selectOne')}</p>}
          </div>
          {isBlocked && <p className="text-right text-sm text-warning">{t('restore.waitsForBackup')}</p>}
          <div className="flex justify-end gap-2">
            <Button type="button" variant="outline" onClick={() => setFile(undefined)}>
              {t('common:cancel')}
            </Button>
            <Button
              type="button"
              variant="destructive-outline"
              disabled={isBlocked || (!restoreDb && !restoreFiles)}
              onClick={() => setConfirming(true)}
            >
              {t('restore.start')}
            </Button>
          </div>
        </>
      )}
      <ConfirmDialog
        open={isConfirming}
        onOpenChange={setConfirming}
        title={t('restore.confirmTitle')}
        description={t('restore.confirmDesc')}
        variant="destructive"
        onConfirm={start}
      />
    </div>
  )
}

function RestoreSummary({ result }: { result: SystemRestoreResult }) {
  const { t } = useTexts('backup')
  const { database_restored, files_extracted, bytes_extracted = 0, schema_version } = result
  const isRestored = database_restored === true || database_restored === 'true'
  return (
    <>
      {result.dry_run && (
        <Alert tone="info" icon={<Info />}>
          <AlertDescription>{t('restore.dryRunNote')}</AlertDescription>
        </Alert>
      )}
      <OperationFacts
        rows={[
          [t('restore.dbRestored'), t(isRestored ? 'common:yes' : 'common:no')],
          ...row(t('restore.filesExtracted'), files_extracted),
          ...row(t('restore.bytesExtracted'), bytes_extracted > 0 ? formatBytes(bytes_extracted) : undefined),
          ...row(t('restore.schemaVersion'), schema_version),
        ]}
      />
      <OperationWarnings title={t('restore.warnings')} warnings={result.warnings} />
    </>
  )
}

/** A row of the summary, or none if the server sent no value. */
function row(label: string, value: string | number | null | undefined): [string, string][] {
  return value === undefined || value === null ? [] : [[label, String(value)]]
}
