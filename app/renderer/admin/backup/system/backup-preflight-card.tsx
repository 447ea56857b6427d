import { Check, TriangleAlert, X } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { Spinner } from '@/foundation/ui/spinner'
import { useBackupPreflight } from '../use-backup-preflight'

/** Shows in advance what would prevent a backup. */
export function BackupPreflightCard() {
  const { t } = useTexts('backup')
  const { data, isLoading, isFetching, refetch } = useBackupPreflight()
  const title = t('backup.preflight.title')
  if (isLoading)
    return (
      <p className="flex items-center gap-2 rounded-lg border border-border px-4 py-3 text-muted-foreground text-sm">
        <Spinner />
        {title}...
      </p>
    )
  if (!data) return null
  const checks = [
    ['backup.preflight.pgDump', data.pg_dump_available],
    ['backup.preflight.psql', data.psql_available],
    ['backup.preflight.diskSpace', data.disk_space_ok],
  ] as const
  const sizes = [
    ['backup.preflight.dbSize', data.db_size_human],
    ['backup.preflight.dataDir', data.data_dir_size_human],
    ['backup.preflight.workspace', data.workspace_size_human],
    ['backup.preflight.freeDisk', data.free_disk_human],
  ] as const
  return (
    <section aria-label={title} className="flex flex-col gap-3 rounded-lg border border-border p-4 text-sm">
      <div className="flex items-center justify-between gap-4">
        <h3 className="font-semibold text-base">{title}</h3>
        <RefreshButton refreshing={isFetching} onClick={() => refetch()} />
      </div>
      <div className="grid gap-x-10 gap-y-3 sm:grid-cols-2">
        <ul className="flex flex-col gap-1.5">
          {checks.map(([label, isFine]) => (
            <li key={label} className="flex items-center gap-2">
              {isFine ? (
                <Check role="img" aria-label={t('common:yes')} className="size-4 text-success" />
              ) : (
                <X role="img" aria-label={t('common:no')} className="size-4 text-danger" />
              )}
              {t(label)}
            </li>
          ))}
        </ul>
        <dl className="flex flex-col gap-1.5">
          {sizes.map(([label, size]) => (
            <div key={label} className="flex justify-between gap-4">
              <dt className="text-muted-foreground">{t(label)}</dt>
              <dd className="font-mono">{size}</dd>
            </div>
          ))}
        </dl>
      </div>
      {!!data.warnings?.length && (
        <div className="text-warning">
          <h4 className="font-medium">{t('backup.preflight.warnings')}</h4>
          {[...new Set(data.warnings)].map((warning) => (
            <p key={warning} className="flex items-start gap-1.5">
              <TriangleAlert aria-hidden className="mt-1 size-3.5 shrink-0" />
              {warning}
            </p>
          ))}
        </div>
      )}
      {!data.disk_space_ok && <p className="text-danger">{t('backup.preflight.critical')}</p>}
      {!data.pg_dump_available && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertTitle>{t('backup.preflight.pgDumpMissing')}</AlertTitle>
          <AlertDescription>{t('backup.preflight.filesOnlyAvailable')}</AlertDescription>
        </Alert>
      )}
    </section>
  )
}
