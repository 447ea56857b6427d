import { CircleAlert, Download, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { type ArchiveResult, useArchiveDownload } from '@/admin/streamed-operations/use-archive-download'
import { isRunning, type StreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { CheckboxField } from '@/foundation/form/checkbox-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { ProgressStepList } from '@/foundation/ui/progress-step-list'
import { RecoveryNotice } from '../recovery-notice'
import { useBackupPreflight } from '../use-backup-preflight'
import { BackupPreflightCard } from './backup-preflight-card'

interface SystemBackupCardProps {
  backup: StreamedOperation<ArchiveResult>
  /** Whether a restore is running. */
  isBlocked: boolean
}

/** Creates an archive of the whole installation. */
export function SystemBackupCard({ backup, isBlocked }: SystemBackupCardProps) {
  const { t } = useTexts('backup')
  const preflight = useBackupPreflight()
  const { downloadReady, download } = useArchiveDownload(backup.result, 'backup.tar.gz')
  const [excludeDb, setExcludeDb] = useState(false)
  const [excludeFiles, setExcludeFiles] = useState(false)
  // An empty archive could be mistaken for a backup.
  const isEmpty = excludeDb && excludeFiles
  const error = backup.isCutShort ? t('backup.cutShort') : backup.error?.detail

  return (
    <Card className="max-w-3xl">
      <CardHeader>
        <CardTitle className="flex items-center gap-2">
          <ShieldCheck aria-hidden className="size-4 text-info" />
          {t('backup.title')}
        </CardTitle>
        <CardDescription>{t('backup.description')}</CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        <RecoveryNotice />
        <BackupPreflightCard />
        <CheckboxField label={t('backup.options.excludeDb')} value={excludeDb} onChange={setExcludeDb} />
        <CheckboxField label={t('backup.options.excludeFiles')} value={excludeFiles} onChange={setExcludeFiles} />
        <div className="flex flex-wrap gap-2">
          <Button
            type="button"
            disabled={isBlocked || isEmpty || preflight.isLoading || preflight.data?.disk_space_ok === false}
            loading={isRunning(backup)}
            onClick={() => backup.get('/v1/system/backup', { exclude_db: excludeDb, exclude_files: excludeFiles })}
          >
            {t(isRunning(backup) ? 'backup.running' : 'backup.start')}
          </Button>
          {downloadReady && (
            <Button type="button" variant="outline" onClick={download}>
              <Download />
              {t('backup.download')}
            </Button>
          )}
        </div>
        {isBlocked && <p className="text-sm text-warning">{t('backup.waitsForRestore')}</p>}
        {backup.status !== 'idle' && <ProgressStepList steps={backup.steps} elapsed={backup.elapsed} />}
        {error && (
          <Alert tone={backup.isCutShort ? 'warning' : 'danger'} icon={<CircleAlert />}>
            <AlertDescription>{error}</AlertDescription>
          </Alert>
        )}
      </CardContent>
    </Card>
  )
}
