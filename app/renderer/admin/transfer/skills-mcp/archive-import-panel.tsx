import { CircleCheck, Info, SkipForward } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { OperationFacts, OperationView } from '@/admin/streamed-operations/operation-view'
import { useStreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { queryKeys } from '@/foundation/cache/query-keys'
import { FilePicker, SelectedFile } from '@/foundation/files/file-picker'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { ARCHIVE_KINDS, type ArchiveKind, exportPreview } from './archive-kinds'

type ImportResult = Record<string, number | undefined>

export function ArchiveImportPanel({ kind }: { kind: ArchiveKind }) {
  const { t } = useTexts('import-export')
  const { texts } = ARCHIVE_KINDS[kind]
  const operation = useStreamedOperation<ImportResult>({ invalidates: [queryKeys.skills.all, exportPreview(kind)] })
  const [file, setFile] = useState<File>()

  if (operation.status !== 'idle')
    return (
      <OperationView
        operation={operation}
        headings={{ running: t('import.importing'), complete: t('import.done'), error: t('import.errorTitle') }}
        actions={
          <Button
            type="button"
            variant="outline"
            onClick={() => {
              setFile(undefined)
              operation.reset()
            }}
          >
            {t(operation.status === 'error' ? 'teamTryAgain' : 'teamImportAnother')}
          </Button>
        }
      >
        {operation.result && <ImportSummary kind={kind} result={operation.result} />}
      </OperationView>
    )

  return (
    <div className="flex flex-col gap-4">
      {texts.importNote && (
        <Alert icon={<Info />}>
          <AlertDescription>{t(texts.importNote)}</AlertDescription>
        </Alert>
      )}
      {file ? (
        <>
          <SelectedFile inKilobytes file={file} />
          <div className="flex justify-end gap-2">
            <Button type="button" variant="outline" onClick={() => setFile(undefined)}>
              {t('teamChangeFile')}
            </Button>
            <Button type="button" onClick={() => operation.post(`/v1/${kind}/import`, { stream: true }, { file })}>
              {t(texts.import)}
            </Button>
          </div>
        </>
      ) : (
        <FilePicker label={t(texts.drop)} hint={t('teamDropFormats')} accept=".tar.gz,.gz" onPick={setFile} />
      )}
    </div>
  )
}

function ImportSummary({ kind, result }: { kind: ArchiveKind; result: ImportResult }) {
  const { t } = useTexts('import-export')
  const { imported, skipped, texts } = ARCHIVE_KINDS[kind]
  const label = (text: string, isSkipped = false) => (
    <span className="flex items-center gap-2 [&_svg]:size-4 [&_svg]:shrink-0">
      {isSkipped ? <SkipForward className="text-muted-foreground" /> : <CircleCheck className="text-success" />}
      {text}
    </span>
  )
  const { grants_applied: grants = 0 } = result
  return (
    <OperationFacts
      rows={[
        [label(t(texts.imported)), result[imported] ?? 0],
        ...(result[skipped] ? [[label(t(texts.skipped), true), result[skipped]] as [ReactNode, number]] : []),
        [label(t('skillsMcp.grants', { count: grants })), grants],
      ]}
    />
  )
}
