import { useState } from 'react'
import { LostResponseError } from '@/foundation/connection/api-error'
import { formatKilobytes } from '@/foundation/format/numbers'
import { randomUuid } from '@/foundation/format/random-uuid'
import { useTexts } from '@/foundation/texts/use-texts'
import { getUploadError } from './upload-check'
import { UploadDialog, type UploadPhase, UploadRow } from './upload-dialog'

interface UploadItem {
  id: string
  file: File
  status: 'ready' | 'uploading' | 'success' | 'warning' | 'error'
  error?: string
}

interface FileUploadDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Resolves once the file is stored. */
  onUpload: (file: File) => Promise<unknown>
  title?: string
  description?: string
}

/**
 * Uploads files of any type except executables, one after another. A failed file shows its error and doesn't stop the
 * others.
 */
export function FileUploadDialog({ open, onOpenChange, onUpload, title, description }: FileUploadDialogProps) {
  const { t } = useTexts('common')
  const [items, setItems] = useState<UploadItem[]>([])
  const [phase, setPhase] = useState<UploadPhase>('choosing')
  const ready = items.filter(({ status }) => status === 'ready')
  const stored = items.filter(({ status }) => status === 'success')
  const failed = items.filter(({ status }) => status === 'error' || status === 'warning')
  const retryable = failed.filter(({ file }) => !getUploadError(file))

  function add(files: File[]) {
    const known = new Set(items.map(({ file }) => file.name))
    const added = files
      .filter(({ name }) => !known.has(name))
      .map((file): UploadItem => {
        const error = getUploadError(file)
        return {
          id: randomUuid(),
          file,
          status: error ? 'error' : 'ready',
          error: error && t(error.key, error),
        }
      })
    setItems([...items, ...added])
  }

  async function upload(sent: UploadItem[]) {
    const change = (id: string, changes: Partial<UploadItem>) =>
      setItems((current) => current.map((item) => (item.id === id ? { ...item, ...changes } : item)))
    setPhase('uploading')
    for (const { id, file } of sent) {
      change(id, { status: 'uploading', error: undefined })
      await onUpload(file).then(
        () => change(id, { status: 'success' }),
        (failure) =>
          failure instanceof LostResponseError
            ? change(id, { status: 'warning', error: t('responseLost.title') })
            : change(id, { status: 'error', error: failure instanceof Error ? failure.message : t('upload.failed') }),
      )
    }
    setPhase('done')
  }

  function close() {
    setItems([])
    setPhase('choosing')
    onOpenChange(false)
  }

  const total = items.length
  return (
    <UploadDialog
      open={open}
      onClose={close}
      phase={phase}
      title={title ?? t('upload.title')}
      description={description}
      picker={{ label: t('upload.dropOrClick'), overLabel: t('upload.dropHere'), hint: t('upload.maxSize') }}
      onAdd={add}
      onUpload={() => void upload(ready)}
      ready={ready.length}
      retry={{ count: retryable.length, start: () => void upload(retryable) }}
      uploadLabel={t('upload.uploadCount', { count: ready.length })}
      summary={
        total > 0 &&
        phase !== 'uploading' &&
        (phase === 'done'
          ? t('upload.successCount', { success: stored.length, total, count: total })
          : t('upload.readyCount', { ready: ready.length, total, count: total }))
      }
    >
      {total > 0 && (
        <ul className="max-h-72 divide-y divide-border overflow-y-auto">
          {/* Failed files are listed first. Otherwise they could be hidden below a long list. */}
          {(phase === 'done' ? [...new Set([...failed, ...items])] : items).map(({ id, file, status, error }) => (
            <UploadRow
              key={id}
              status={status}
              name={file.name}
              detail={formatKilobytes(file.size)}
              message={error}
              onRemove={phase === 'choosing' ? () => setItems(items.filter((item) => item.id !== id)) : undefined}
            />
          ))}
        </ul>
      )}
    </UploadDialog>
  )
}
