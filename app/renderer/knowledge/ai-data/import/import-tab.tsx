import { CircleCheck, RefreshCw, ScanSearch, Upload } from 'lucide-react'
import { FilePicker, SelectedFile } from '@/foundation/files/file-picker'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import type { AIDataImportPreview } from '../ai-data'
import { AIDataStatusBadge } from '../dataset-status-cell'
import { TabHeading } from '../tab-heading'
import { ImportOperation } from './import-operation'
import type { DatasetImport } from './use-dataset-import'

/** Imports a file as a new dataset, regardless of the open one. */
export function ImportTab({ file, choose, operationId, preview, isReading, ...steps }: DatasetImport) {
  const { t } = useTexts('ai-data')
  const { canWrite } = useRights()
  return (
    <section className="flex flex-col gap-4">
      <TabHeading
        title={t('import.title')}
        description={t('import.description')}
        actions={<Badge variant="info">{t('import.externalService')}</Badge>}
      />
      {file ? (
        <SelectedFile file={file} onRemove={isReading ? undefined : () => choose(undefined)} />
      ) : (
        <FilePicker label={t('import.chooseFile')} accept=".csv,.xlsx" onPick={choose} />
      )}
      <div>
        <Button
          type="button"
          // Once there is a preview, the next step has the primary button.
          variant={preview ? 'outline' : 'default'}
          disabled={!file || !canWrite}
          loading={isReading}
          onClick={() => file && void steps.read(file)}
        >
          <ScanSearch />
          {t('actions.previewImport')}
        </Button>
      </div>
      {preview && <PreviewNotice {...preview} />}
      {operationId && (
        <div className="flex flex-wrap gap-2">
          <Button type="button" variant="outline" disabled={!canWrite || !preview} onClick={steps.infer}>
            <RefreshCw />
            {t('actions.rerunProposal')}
          </Button>
          <Button type="button" disabled={!canWrite || !preview} onClick={steps.confirm}>
            <Upload />
            {t('actions.confirmImport')}
          </Button>
        </div>
      )}
      {operationId && <ImportOperation id={operationId} />}
    </section>
  )
}

function PreviewNotice({ notice, sheets }: AIDataImportPreview) {
  const { t } = useTexts('ai-data')
  return (
    <Alert icon={<CircleCheck />}>
      <AlertTitle>{t('import.previewReady')}</AlertTitle>
      <AlertDescription>
        <p>{notice || t('import.previewNotice')}</p>
        <ul className="mt-1.5 flex flex-col gap-1">
          {(sheets ?? []).map(({ id, sheet_name, status, processed_rows = 0, total_rows = 0 }) => (
            <li key={id} className="flex flex-wrap items-center gap-x-3 tabular-nums">
              <span className="font-medium">{sheet_name}</span>
              <span className="text-muted-foreground">
                {t('import.sheetProgress', { processed: processed_rows, total: total_rows })}
              </span>
              <AIDataStatusBadge status={status} />
            </li>
          ))}
        </ul>
      </AlertDescription>
    </Alert>
  )
}
