import { useTexts } from '@/foundation/texts/use-texts'
import { Fact, Facts } from '@/foundation/ui/facts'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import type { AIDataImportError, AIDataImportSheet } from '../ai-data'
import { AIDataTime } from '../ai-data-time'
import { AIDataStatusBadge } from '../dataset-status-cell'
import { useAIDataImportErrors, useAIDataImportOperation } from '../use-ai-data'

const MAX_ERRORS = 20

/** The progress of an import by sheet, and the first rows that failed. */
export function ImportOperation({ id }: { id: string }) {
  const { t } = useTexts('ai-data')
  const { data } = useAIDataImportOperation(id)
  const failed = (data?.sheets ?? []).reduce((sum, { failed_rows = 0 }) => sum + failed_rows, 0)
  const { data: errors = [] } = useAIDataImportErrors(id, { failed, limit: MAX_ERRORS })
  if (!data) return null
  const { status, provider, model, updated_at } = data.operation
  return (
    <div className="flex flex-col gap-3">
      <div className="rounded-lg border border-border border-dashed px-4 py-3">
        <Facts className="xl:grid-cols-4">
          <Fact label={t('import.operationStatus')}>
            <AIDataStatusBadge status={status} />
          </Fact>
          <Fact label={t('import.provider')}>{provider}</Fact>
          <Fact label={t('import.model')}>{model}</Fact>
          <Fact label={t('import.updatedAt')}>
            <AIDataTime time={updated_at} />
          </Fact>
        </Facts>
      </div>
      {(data.sheets ?? []).map((sheet) => (
        <ImportSheet key={sheet.id} {...sheet} />
      ))}
      {errors.length > 0 && <ImportErrors errors={errors} failed={failed} />}
    </div>
  )
}

function ImportSheet(sheet: AIDataImportSheet) {
  const { t } = useTexts('ai-data')
  const { sheet_name, status, processed_rows, total_rows, succeeded_rows, failed_rows } = sheet
  const targetMode = sheet.target_mode || 'create_new'
  const importMode = sheet.import_mode || 'insert'
  return (
    <div className="flex flex-col gap-2 rounded-lg border border-border bg-surface px-4 py-3 text-sm">
      <div className="flex items-start justify-between gap-4">
        <div className="min-w-0">
          <h4 className="wrap-anywhere font-medium">{sheet_name}</h4>
          <p className="text-muted-foreground">{t('import.sheetMode', { targetMode, importMode })}</p>
        </div>
        <AIDataStatusBadge status={status} />
      </div>
      <p className="flex flex-wrap gap-x-6 gap-y-1 tabular-nums">
        <span>{t('import.sheetProgress', { processed: processed_rows ?? 0, total: total_rows ?? 0 })}</span>
        <span>{t('import.succeeded', { count: succeeded_rows ?? 0 })}</span>
        <span className={failed_rows ? 'text-danger' : undefined}>
          {t('import.failed', { count: failed_rows ?? 0 })}
        </span>
      </p>
    </div>
  )
}

function ImportErrors({ errors, failed }: { errors: AIDataImportError[]; failed: number }) {
  const { t } = useTexts('ai-data')
  return (
    <section className="flex flex-col gap-2 rounded-lg border border-border bg-surface px-4 py-3 text-sm">
      <h4 className="font-semibold">{t('import.errors')}</h4>
      <ul className="flex flex-col gap-2">
        {errors.map(({ id, row_number, field_key, message }) => (
          <li key={id}>
            <p className="font-medium tabular-nums">{t('import.errorRow', { row: row_number })}</p>
            <p className="wrap-anywhere text-muted-foreground">{field_key ? `${field_key}: ${message}` : message}</p>
          </li>
        ))}
      </ul>
      <TruncatedListNotice count={errors.length} limit={MAX_ERRORS} total={failed} />
    </section>
  )
}
