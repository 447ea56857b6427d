import { CircleCheck, CircleX, TriangleAlert, X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { FilePicker } from '@/foundation/files/file-picker'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DialogFooter } from '@/foundation/ui/dialog'
import { IconButton } from '@/foundation/ui/icon-button'
import { Spinner } from '@/foundation/ui/spinner'
import { TitledDialog } from '@/foundation/ui/titled-dialog'

export type UploadPhase = 'choosing' | 'uploading' | 'done'

interface UploadDialogProps {
  open: boolean
  /** Called when the dialog closes, which isn't possible during an upload. */
  onClose: () => void
  phase: UploadPhase
  title: string
  description?: ReactNode
  picker: { label: string; overLabel: string; hint: string; accept?: string }
  onAdd: (files: File[]) => void
  onUpload: () => void
  /** The number of files that can be uploaded. */
  ready: number
  uploadLabel: string
  /** For the failed files, once all others have finished. */
  retry?: { count: number; start: () => void }
  /** Shown below the list. */
  summary?: ReactNode
  /** An `UploadRow` for each file. */
  children: ReactNode
}

/** The dialog for uploading several files, with the status of each. */
export function UploadDialog(props: UploadDialogProps) {
  const { open, onClose, phase, title, description, picker, onAdd, onUpload, ready, uploadLabel, retry, summary } =
    props
  const { t } = useTexts('common')
  const isUploading = phase === 'uploading'
  return (
    <TitledDialog
      open={open}
      onOpenChange={(next) => next || onClose()}
      saving={isUploading}
      title={title}
      description={description}
    >
      {phase === 'choosing' && <FilePicker {...picker} multiple onPick={(_, all) => onAdd(all)} />}
      {props.children}
      {summary && (
        <p role="status" className="text-muted-foreground text-sm tabular-nums">
          {summary}
        </p>
      )}
      <DialogFooter>
        {phase === 'done' && retry?.count ? (
          <Button type="button" variant="outline" onClick={retry.start}>
            {t('upload.retryCount', { count: retry.count })}
          </Button>
        ) : (
          <Button type="button" variant="outline" disabled={isUploading} onClick={onClose}>
            {t('cancel')}
          </Button>
        )}
        {phase === 'done' ? (
          <Button type="button" onClick={onClose}>
            {t('done')}
          </Button>
        ) : (
          <Button type="button" disabled={ready === 0 && !isUploading} loading={isUploading} onClick={onUpload}>
            {isUploading ? t('upload.uploading') : uploadLabel}
          </Button>
        )}
      </DialogFooter>
    </TitledDialog>
  )
}

export type UploadStatus = 'waiting' | 'ready' | 'uploading' | 'success' | 'warning' | 'unchanged' | 'error'

interface UploadRowProps {
  status: UploadStatus
  name: ReactNode
  detail?: ReactNode
  /** The error or warning. */
  message?: string
  onRemove?: () => void
}

export function UploadRow({ status, name, detail, message, onRemove }: UploadRowProps) {
  const { t } = useTexts('common')
  const id = useId()
  return (
    <li className="flex items-start gap-2.5 py-2 text-sm">
      <span className="flex h-5 items-center">
        <UploadStatusIcon status={status} />
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex gap-3">
          <span id={id} className="wrap-anywhere min-w-0 flex-1">
            {name}
          </span>
          <span className="shrink-0 text-muted-foreground tabular-nums">{detail}</span>
        </div>
        {message && <p className={status === 'warning' ? 'text-warning' : 'text-danger'}>{message}</p>}
      </div>
      {onRemove && (
        <IconButton
          label={t('remove')}
          aria-describedby={id}
          onClick={onRemove}
          className="-my-1 size-7 pointer-coarse:size-11"
        >
          <X />
        </IconButton>
      )}
    </li>
  )
}

const STATUS_CLASSES = {
  ready: 'text-primary',
  success: 'text-success',
  unchanged: 'text-muted-foreground',
  warning: 'text-warning',
  error: 'text-danger',
}

function UploadStatusIcon({ status }: { status: UploadStatus }) {
  if (status === 'waiting' || status === 'uploading') return <Spinner />
  const Icon = { error: CircleX, warning: TriangleAlert }[status as string] ?? CircleCheck
  return <Icon aria-hidden className={cn('size-4', STATUS_CLASSES[status])} />
}
