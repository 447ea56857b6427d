import { FileArchive, Upload } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { formatBytes, formatKilobytes } from '@/foundation/format/numbers'
import { cn } from '@/foundation/ui/cn'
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
  onPick: (file: File, all: File[]) => void
}

/** An area that takes files, dropped or chosen. */
export function FilePicker({ label, overLabel = label, hint, accept, multiple, onPick }: FilePickerProps) {
  const input = useRef<HTMLInputElement>(null)
  const pick = (files: File[]) => files[0] && onPick(files[0], files)
  const drop = useFileDrop((files) => pick(files))
  return (
    <>
      <button
        type="button"
        onClick={() => input.current?.click()}
        {...drop.target}
        className={cn(
          'flex w-full flex-col items-center gap-1 rounded-lg border border-input border-dashed bg-background px-4 py-8 text-center transition-colors hover:border-ring hover:bg-muted',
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
  children?: ReactNode
}

/** The chosen file, in place of the area that took it. */
export function ChosenFile({ file, inKilobytes, children }: ChosenFileProps) {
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
    </div>
  )
}
