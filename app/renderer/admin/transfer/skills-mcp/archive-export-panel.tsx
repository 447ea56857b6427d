import { useQuery } from '@tanstack/react-query'
import { Info } from 'lucide-react'
import type { ArchiveResult } from '@/admin/streamed-operations/use-archive-download'
import { useStreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useRefetchWhenShown } from '@/foundation/hooks/use-refetch-when-shown'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { ExportOperationView } from '../export-operation-view'
import { ARCHIVE_KINDS, type ArchiveKind, exportPreview } from './archive-kinds'

export function ArchiveExportPanel({ kind }: { kind: ArchiveKind }) {
  const { t } = useTexts('import-export')
  const http = useHttp()
  const { count, grants, texts } = ARCHIVE_KINDS[kind]
  const operation = useStreamedOperation<ArchiveResult>()
  const preview = useQuery({
    queryKey: exportPreview(kind),
    queryFn: async (): Promise<Record<string, number>> => ({
      [count]: 0,
      [grants]: 0,
      ...withoutNulls((await http.get<object | undefined>(`/v1/${kind}/export/preview`)) ?? {}),
    }),
    staleTime: 60_000,
  })
  useRefetchWhenShown(preview)

  if (operation.status !== 'idle')
    return <ExportOperationView operation={operation} defaultName={`${kind}-export.tar.gz`} />
  const isEmpty = preview.data?.[count] === 0
  return (
    <div className="flex flex-col gap-4">
      <Alert icon={<Info />}>
        <AlertDescription>{t(texts.exportNote)}</AlertDescription>
      </Alert>
      {preview.isLoading && <p className="text-muted-foreground text-sm">{t('export.previewLoading')}</p>}
      {preview.data && (
        <p className="text-sm tabular-nums">
          {t(texts.count, { count: preview.data[count] ?? 0 })} ·{' '}
          {t('skillsMcp.grants', { count: preview.data[grants] ?? 0 })}
        </p>
      )}
      {isEmpty && <p className="text-muted-foreground text-sm">{t(texts.nothing)}</p>}
      <Button
        type="button"
        className="self-end"
        disabled={preview.isLoading || isEmpty}
        onClick={() => operation.get(`/v1/${kind}/export`, { stream: true })}
      >
        {t(texts.export)}
      </Button>
    </div>
  )
}
