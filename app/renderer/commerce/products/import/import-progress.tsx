import { Download } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Card, CardContent, CardHeader, CardTitle } from '@/foundation/ui/card'
import { cn } from '@/foundation/ui/cn'
import { useAnnounced } from '@/foundation/ui/use-announced'
import { VirtualList } from '@/foundation/ui/virtual-list'
import {
  type CatalogImport,
  type ImportOperation,
  type ImportStatus,
  isImporting,
  useCatalogImportErrors,
  useDownloadImportErrors,
} from '../use-catalog-import'
import { importProgressPercent } from './import-proposal'

interface ImportProgressProps extends Pick<CatalogImport, 'action'> {
  operation: ImportOperation
}

/** The progress and the result of an import, with its failed rows. */
export function ImportProgress({ operation, action }: ImportProgressProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { id, status, total_rows, processed_rows, succeeded_rows, failed_rows } = operation
  const percent = importProgressPercent(operation)
  const state = tOr(`import.status.${status}`, status)
  const counts = `${t('import.succeeded')}: ${succeeded_rows}, ${t('import.failed')}: ${failed_rows}`
  useAnnounced(FINAL_STATUSES.has(status) ? `${t('import.progressTitle')}: ${state}. ${counts}` : '')

  return (
    <Card>
      <CardHeader className="flex-row items-center gap-2">
        <CardTitle>{t('import.progressTitle')}</CardTitle>
        <Badge variant={STATUS_TONES[status] ?? 'secondary'}>{state}</Badge>
      </CardHeader>
      <CardContent className="flex flex-col gap-4">
        <div className="flex flex-col gap-1.5 text-sm tabular-nums">
          <div className="flex justify-between gap-4">
            <span>
              {t('import.processed')}: {processed_rows} / {t('import.rows', { count: total_rows })}
            </span>
            <span className="font-medium">{percent}%</span>
          </div>
          <div
            role="progressbar"
            aria-label={t('import.progressTitle')}
            aria-valuenow={percent}
            className="h-2 overflow-hidden rounded-full bg-muted"
          >
            <div
              className={cn('h-full transition-[width]', status === 'failed' ? 'bg-danger-solid' : 'bg-brand-solid')}
              style={{ width: `${percent}%` }}
            />
          </div>
        </div>
        <dl className="grid grid-cols-3 gap-3">
          <Tile label={t('import.processed')}>{processed_rows}</Tile>
          <Tile label={t('import.succeeded')} tone="text-success">
            {succeeded_rows}
          </Tile>
          <Tile label={t('import.failed')} tone="text-danger">
            {failed_rows}
          </Tile>
        </dl>
        <div className="flex flex-wrap gap-2 empty:hidden">
          {isImporting(status) && (
            <Button
              type="button"
              variant="outline"
              loading={action.isPending}
              onClick={() => action.mutate({ operationId: id, action: 'cancel' })}
            >
              {t('import.cancel')}
            </Button>
          )}
          {status === 'partial' && (
            <Button
              type="button"
              variant="outline"
              loading={action.isPending}
              onClick={() => action.mutate({ operationId: id, action: 'retry' })}
            >
              {t('import.retry')}
            </Button>
          )}
          {failed_rows > 0 && <ReportButton operationId={id} />}
        </div>
        <FailedRows operation={operation} />
      </CardContent>
    </Card>
  )
}

function ReportButton({ operationId }: { operationId: string }) {
  const { t } = useTexts('product-catalog')
  const download = useDownloadImportErrors(operationId)
  return (
    <Button type="button" variant="outline" onClick={() => download.fetch()}>
      <Download />
      {t('import.downloadErrors')}
    </Button>
  )
}

const FINAL_STATUSES: ReadonlySet<ImportStatus> = new Set(['completed', 'partial', 'failed', 'cancelled'])

const STATUS_TONES: { [Status in ImportStatus]?: BadgeVariant } = {
  completed: 'outline',
  failed: 'destructive',
  cancelled: 'destructive',
}

function Tile({ label, tone, children }: { label: string; tone?: string; children: number }) {
  return (
    <div className="rounded-md border border-border bg-background px-3 py-2">
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className={cn('font-semibold text-lg tabular-nums', tone)}>{children}</dd>
    </div>
  )
}

function FailedRows({ operation }: { operation: ImportOperation }) {
  const { t } = useTexts('product-catalog')
  const { data } = useCatalogImportErrors(operation)
  const rows = data?.errors ?? []
  const total = data?.total ?? rows.length
  if (rows.length === 0) return null
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-sm">{t('import.errorRowsDetail', { count: rows.length, total })}</h4>
      {total > rows.length && (
        <p className="text-muted-foreground text-sm">{t('import.reportPart', { count: rows.length })}</p>
      )}
      <VirtualList
        items={rows}
        getItemKey={({ id }) => id}
        rowHeight={36}
        className={cn('rounded-md border border-border', rows.length > 6 ? 'h-64' : 'max-h-64')}
        rowClassName="border-border border-b"
      >
        {({ row_number, safe_message, error_code }) => (
          <div className="flex items-center justify-between gap-3 px-3 py-1.5 text-sm">
            <span className="wrap-anywhere">
              {t('import.rowErrorDetail', { row: row_number, message: safe_message || error_code })}
            </span>
            <Badge variant="destructive">{error_code}</Badge>
          </div>
        )}
      </VirtualList>
    </section>
  )
}
