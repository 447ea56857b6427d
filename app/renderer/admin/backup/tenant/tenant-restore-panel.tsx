import { Info } from 'lucide-react'
import { useState } from 'react'
import { OperationFacts, OperationView, OperationWarnings } from '@/admin/streamed-operations/operation-view'
import type { StreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { FilePicker, SelectedFile } from '@/foundation/files/file-picker'
import { CheckboxField } from '@/foundation/form/checkbox-field'
import { SelectField, TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { TenantField } from './tenant-field'

export interface TenantRestoreResult {
  dry_run?: boolean
  tables_restored?: Record<string, number> | null
  files_extracted?: number
  warnings?: string[] | null
}

const MODES = { upsert: 'modeUpsert', replace: 'modeReplace', new: 'modeNew' } as const
type TenantRestoreMode = keyof typeof MODES

interface TenantRestorePanelProps {
  restore: StreamedOperation<TenantRestoreResult>
  /** Whether a backup is running. */
  isBlocked: boolean
}

export function TenantRestorePanel({ restore, isBlocked }: TenantRestorePanelProps) {
  const { t } = useTexts('backup')
  const [mode, setMode] = useState<TenantRestoreMode>('upsert')
  const [tenantId, setTenantId] = useState('')
  const [newSlug, setNewSlug] = useState('')
  const [dryRun, setDryRun] = useState(false)
  const [file, setFile] = useState<File>()
  const [isConfirming, setConfirming] = useState(false)
  const isNew = mode === 'new'

  function startOver() {
    setFile(undefined)
    setDryRun(false)
    setNewSlug('')
    restore.reset()
  }

  function start() {
    const target = isNew ? { tenant_slug: newSlug.trim() } : { tenant_id: tenantId }
    if (file)
      void restore.post('/v1/tenant/restore', { mode, stream: true, ...target, dry_run: dryRun }, { archive: file })
  }

  if (restore.status === 'running' || restore.status === 'error' || (restore.status === 'complete' && restore.result))
    return (
      <OperationView
        operation={restore}
        headings={{
          running: t('tenant.restore.running'),
          complete: t('tenant.restore.complete'),
          error: t('restore.errorTitle'),
        }}
        actions={
          <Button type="button" variant="outline" onClick={startOver}>
            {t(restore.status === 'error' ? 'restore.tryAgain' : 'tenant.restore.newRestore')}
          </Button>
        }
      >
        {restore.result && <RestoreSummary result={restore.result} />}
      </OperationView>
    )

  return (
    <div className="flex flex-col gap-4">
      <div className="grid items-start gap-4 sm:grid-cols-2">
        {isNew ? (
          <TextField
            code
            label={t('tenant.restore.newTenantSlug')}
            placeholder={t('tenant.restore.newTenantSlugPlaceholder')}
            value={newSlug}
            onChange={setNewSlug}
          />
        ) : (
          <TenantField value={tenantId} onChange={setTenantId} />
        )}
        <SelectField<TenantRestoreMode>
          label={t('tenant.restore.mode')}
          value={mode}
          onChange={setMode}
          choices={(Object.keys(MODES) as TenantRestoreMode[]).map((value) => ({
            value,
            label: t(`tenant.restore.${MODES[value]}`),
          }))}
        />
      </div>
      {file ? (
        <SelectedFile file={file} />
      ) : (
        <FilePicker label={t('tenant.restore.dropzone')} accept=".tar.gz,.gz" onPick={setFile} />
      )}
      <CheckboxField label={t('tenant.restore.dryRun')} value={dryRun} onChange={setDryRun} />
      {isBlocked && <p className="text-right text-sm text-warning">{t('restore.waitsForBackup')}</p>}
      <div className="flex justify-end gap-2">
        {file && (
          <Button type="button" variant="outline" onClick={() => setFile(undefined)}>
            {t('common:cancel')}
          </Button>
        )}
        <Button
          type="button"
          variant="destructive-outline"
          disabled={isBlocked || !file || !(isNew ? newSlug.trim() : tenantId)}
          onClick={() => setConfirming(true)}
        >
          {t('tenant.restore.start')}
        </Button>
      </div>
      <ConfirmDialog
        open={isConfirming}
        onOpenChange={setConfirming}
        title={t('tenant.restore.confirmTitle')}
        description={t(isNew ? 'tenant.restore.confirmDescNew' : 'tenant.restore.confirmDesc')}
        variant="destructive"
        onConfirm={start}
      />
    </div>
  )
}

function RestoreSummary({ result }: { result: TenantRestoreResult }) {
  const { t } = useTexts('backup')
  const { files_extracted: files = 0 } = result
  return (
    <>
      {result.dry_run && (
        <Alert tone="info" icon={<Info />}>
          <AlertDescription>{t('tenant.restore.dryRunNote')}</AlertDescription>
        </Alert>
      )}
      <OperationFacts title={t('tenant.restore.tablesRestored')} rows={Object.entries(result.tables_restored ?? {})} />
      {files > 0 && (
        <p className="text-sm tabular-nums">
          {t('tenant.restore.filesExtracted')}: {files}
        </p>
      )}
      <OperationWarnings title={t('tenant.restore.warnings')} warnings={result.warnings} />
    </>
  )
}
