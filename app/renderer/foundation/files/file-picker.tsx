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
  /** Replaces the label while files are dragged over the area. */
  overLabel?: string
  hint?: string
  /** Only limits the file dialog: a dropped file may be of any type. */
  accept?: string
  multiple?: boolean
  disabled?: boolean
  onPick: (file: File, all: File[]) => void
}

const MAX_LISTED_NAMES = 10

/** An area that accepts dropped files and opens the file dialog on a click. */
export function FilePicker({ label, overLabel = label, hint, accept, multiple, disabled, onPick }: FilePickerProps) {
  const { t } = useTexts('common')
  const input = useRef<HTMLInputElement>(null)
  function pick(files: File[]) {
    const [first, ...others] = files
    if (!first) return
    onPick(first, files)
    if (multiple || others.length === 0) return
    const names = others.slice(0, MAX_LISTED_NAMES).map(({ name }) => name)
    const more = others.length > MAX_LISTED_NAMES ? ', …' : ''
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
          // Otherwise selecting the same file again, for example after an error, would fire no event.
          event.target.value = ''
        }}
      />
    </>
  )
}

interface SelectedFileProps {
  file: File
  inKilobytes?: boolean
  /** Removes the file, so that another one can be chosen. */
  onRemove?: () => void
  children?: ReactNode
}

/** Shows the chosen file in place of the `FilePicker`. */
export function SelectedFile({ file, inKilobytes, onRemove, children }: SelectedFileProps) {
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
