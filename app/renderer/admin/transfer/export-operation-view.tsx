import { Download } from 'lucide-react'
import { OperationView } from '@/admin/streamed-operations/operation-view'
import { type ArchiveResult, useArchiveDownload } from '@/admin/streamed-operations/use-archive-download'
import type { StreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'

interface ExportOperationViewProps {
  operation: StreamedOperation<ArchiveResult>
  /** The file name if the server sends none. */
  defaultName: string
}

/** Shows the progress of an export, and finally the download button. */
export function ExportOperationView({ operation, defaultName }: ExportOperationViewProps) {
  const { t } = useTexts('import-export')
  const { downloadReady, download } = useArchiveDownload(operation.result, defaultName)
  const isDone = operation.status === 'complete' && downloadReady
  return (
    <OperationView
      operation={operation}
      headings={{ running: t('export.exporting'), complete: t('export.done'), error: t('export.errorTitle') }}
      actions={
        <>
          {(isDone || operation.isCutShort || operation.status === 'error') && (
            <Button type="button" variant="outline" onClick={operation.reset}>
              {t('export.startExport')}
            </Button>
          )}
          {isDone && (
            <Button type="button" onClick={download}>
              <Download />
              {t('export.download')}
            </Button>
          )}
        </>
      }
    />
  )
}
