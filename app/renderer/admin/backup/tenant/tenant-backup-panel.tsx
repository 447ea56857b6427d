import { Download } from 'lucide-react'
import { useState } from 'react'
import { OperationFacts, OperationView, OperationWarnings } from '@/admin/streamed-operations/operation-view'
import { type ArchiveResult, useArchiveDownload } from '@/admin/streamed-operations/use-archive-download'
import type { StreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { TenantField } from './tenant-field'

export interface TenantBackupResult extends ArchiveResult {
  table_counts?: Record<string, number> | null
  warnings?: string[] | null
}

interface TenantBackupPanelProps {
  backup: StreamedOperation<TenantBackupResult>
  /** Whether a restore is running. */
  isBlocked: boolean
}

export function TenantBackupPanel({ backup, isBlocked }: TenantBackupPanelProps) {
  const { t } = useTexts('backup')
  const { downloadReady, download } = useArchiveDownload(backup.result, 'tenant-backup.tar.gz')
  const [tenantId, setTenantId] = useState('')

  if (backup.status !== 'idle')
    return (
      <OperationView
        operation={backup}
        headings={{
          running: t('tenant.backup.running'),
          complete: t('tenant.backup.complete'),
          error: t('backup.errorTitle'),
        }}
        actions={
          <>
            <Button
              type="button"
              variant="outline"
              onClick={() => {
                backup.reset()
                setTenantId('')
              }}
            >
              {t('tenant.backup.newBackup')}
            </Button>
            {backup.status === 'complete' && downloadReady && (
              <Button type="button" onClick={download}>
                <Download />
                {t('tenant.backup.download')}
              </Button>
            )}
          </>
        }
      >
        <OperationFacts
          title={t('tenant.backup.tableCounts')}
          rows={Object.entries(backup.result?.table_counts ?? {})}
        />
        <OperationWarnings title={t('tenant.backup.warnings')} warnings={backup.result?.warnings} />
      </OperationView>
    )

  return (
    <div className="flex flex-col gap-4">
      <TenantField value={tenantId} onChange={setTenantId} />
      {isBlocked && <p className="text-right text-sm text-warning">{t('backup.waitsForRestore')}</p>}
      <Button
        type="button"
        className="self-end"
        disabled={isBlocked || !tenantId}
        onClick={() => backup.post('/v1/tenant/backup', { tenant_id: tenantId, stream: true })}
      >
        {t('tenant.backup.start')}
      </Button>
    </div>
  )
}
