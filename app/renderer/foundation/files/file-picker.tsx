import { FileArchive, Upload } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { formatBytes } from '@/foundation/format/numbers'
import { cn } from '@/foundation/ui/cn'
import { useFileDrop } from './use-file-drop'

interface FilePickerProps {
  label: string
  hint?: string
  /** What the file chooser offers; a dropped file may be of any type. */
  accept: string
  onPick: (file: File) => void
}

/** An area that takes one file, dropped or chosen. */
export function FilePicker({ label, hint, accept, onPick }: FilePickerProps) {
  const input = useRef<HTMLInputElement>(null)
  const drop = useFileDrop(([file]) => file && onPick(file))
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
        <span className="font-medium text-sm">{label}</span>
        {hint && <span className="text-muted-foreground text-sm">{hint}</span>}
      </button>
      <input
        ref={input}
        type="file"
        hidden
        accept={accept}
        onChange={(event) => {
          const [file] = event.target.files ?? []
          if (file) onPick(file)
          // The same file may be chosen again after a failure.
          event.target.value = ''
        }}
      />
    </>
  )
}

/** The chosen file, in place of the area that took it. */
export function ChosenFile({ file, children }: { file: File; children?: ReactNode }) {
  return (
    <div className="flex items-center gap-3 rounded-lg border border-border bg-surface px-3 py-2.5 text-sm">
      <FileArchive aria-hidden className="size-5 shrink-0 text-muted-foreground" />
      <div className="min-w-0">
        <p className="wrap-anywhere font-medium">{file.name}</p>
        <p className="text-muted-foreground text-xs tabular-nums">{formatBytes(file.size)}</p>
        {children}
      </div>
    </div>
  )
}
