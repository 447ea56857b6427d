import { FileArchive, Upload, X } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { formatBytes, formatKilobytes } from '@/foundation/format/numbers'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { useFileDrop } from './use-file-drop'

interface FilePickerProps {
  label: string
  /** While files are dragged over it. */
  overLabel?: string
  hint?: string
  /** What the file chooser offers; a dropped file may be of any type. */
  accept?: string
  /** Takes more than one file at a time. */
  multiple?: boolean
  disabled?: boolean
  onPick: (file: File, all: File[]) => void
}

const MOST_NAMED = 10

/** An area that takes files, dropped or chosen. */
export function FilePicker({ label, overLabel = label, hint, accept, multiple, disabled, onPick }: FilePickerProps) {
  const { t } = useTexts('common')
  const input = useRef<HTMLInputElement>(null)
  function pick(files: File[]) {
    const [first, ...others] = files
    if (!first) return
    onPick(first, files)
    if (multiple || others.length === 0) return
    const names = others.slice(0, MOST_NAMED).map(({ name }) => name)
    const more = others.length > MOST_NAMED ? ', …' : ''
    toast.warning(t('leftOut.title', { name: first.name }), t('leftOut.message', { names: names.join(', ') + more }))
  }
  const drop = useFileDrop((files) => pick(files))
  return (
    <>
      <button
        type="button"
        disabled={disabled}
        onClick={() => input.current?.click()}
        {...(disabled ? undefined : drop.target)}
        className={cn(
          'flex w-full flex-col items-center gap-1 rounded-lg border border-input border-dashed bg-background px-4 py-8 text-center transition-colors hover:border-ring hover:bg-muted disabled:pointer-events-none disabled:opacity-50',
          drop.isOver && 'border-ring bg-brand-muted',
        )}
      >
        <Upload aria-hidden className="mb-1 size-6 text-muted-foreground" />
        <span className="font-medium text-sm">{drop.isOver ? overLabel : label}</span>
        {hint && <span className="text-muted-foreground text-sm">{hint}</span>}
      </button>
      <input
        ref={input}
        type="file"
        hidden
        accept={accept}
        multiple={multiple}
        onChange={(event) => {
          pick([...(event.target.files ?? [])])
          // The same file may be chosen again after a failure.
          event.target.value = ''
        }}
      />
    </>
  )
}

interface ChosenFileProps {
  file: File
  inKilobytes?: boolean
  /** Gives it back, so that another can be chosen. */
  onRemove?: () => void
  children?: ReactNode
}

/** The chosen file, in place of the area that took it. */
export function ChosenFile({ file, inKilobytes, onRemove, children }: ChosenFileProps) {
  const { t } = useTexts('common')
  return (
    <div className="flex items-center gap-3 rounded-lg border border-border bg-surface px-3 py-2.5 text-sm">
      <FileArchive aria-hidden className="size-5 shrink-0 text-muted-foreground" />
      <div className="min-w-0">
        <p className="wrap-anywhere font-medium">{file.name}</p>
        <p className="text-muted-foreground text-xs tabular-nums">
          {inKilobytes ? formatKilobytes(file.size, 0) : formatBytes(file.size)}
        </p>
        {children}
      </div>
      {onRemove && (
        <IconButton label={t('remove')} className="-my-1 -mr-1.5 ml-auto text-muted-foreground" onClick={onRemove}>
          <X />
        </IconButton>
      )}
    </div>
  )
}
