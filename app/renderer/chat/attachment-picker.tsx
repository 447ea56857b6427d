import { Paperclip, X } from 'lucide-react'
import { type ChangeEvent, useId, useRef, useState } from 'react'
import { mediaKindFromMime } from '@/foundation/files/file-types'
import { useFileAddress } from '@/foundation/files/use-file-address'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { MediaKindIcon } from './media-kind-icon'

/** A file that was chosen, pasted, dropped or recorded and goes with the next message. */
export interface PendingAttachment {
  file: File
}

interface AttachmentPickerProps {
  files: PendingAttachment[]
  /** Receives the whole new list. */
  onFilesChange: (files: PendingAttachment[]) => void
  disabled?: boolean
  attachLabel: string
  removeLabel: string
  buttonClassName?: string
  previewClassName?: string
  /** What the file chooser offers, as in a file input; everything without it. */
  accept?: string
}

/**
 * The files that go with a message, and the button that adds some. A composer uses two: one with the list and a
 * `hidden` button above its text, and one without files, whose choice it appends, beside the text.
 */
export function AttachmentPicker({
  files,
  onFilesChange,
  disabled,
  attachLabel,
  removeLabel,
  buttonClassName,
  previewClassName,
  accept,
}: AttachmentPickerProps) {
  const chooser = useRef<HTMLInputElement>(null)

  function add({ target }: ChangeEvent<HTMLInputElement>) {
    const chosen = [...(target.files ?? [])].map((file) => ({ file }))
    // Otherwise choosing the same file again would go unnoticed.
    target.value = ''
    if (chosen.length > 0) onFilesChange([...files, ...chosen])
  }

  return (
    <>
      {files.length > 0 && (
        <ul className={cn('flex max-h-[18dvh] flex-wrap gap-1.5 overflow-y-auto tall:max-h-[30dvh]', previewClassName)}>
          {files.map(({ file }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same file may be there twice
            <li key={`${index} ${file.name}`}>
              <Chip
                file={file}
                removeLabel={`${removeLabel}: ${file.name}`}
                disabled={disabled}
                onRemove={() => onFilesChange(files.filter((_, other) => other !== index))}
              />
            </li>
          ))}
        </ul>
      )}
      <input ref={chooser} type="file" multiple hidden accept={accept} onChange={add} />
      <IconButton
        label={attachLabel}
        disabled={disabled}
        className={cn('text-muted-foreground', buttonClassName)}
        onClick={() => chooser.current?.click()}
      >
        <Paperclip />
      </IconButton>
    </>
  )
}

interface ChipProps {
  file: File
  removeLabel: string
  disabled?: boolean
  onRemove: () => void
}

function Chip({ file, removeLabel, disabled, onRemove }: ChipProps) {
  const id = useId()
  return (
    <div className="flex h-8 items-center gap-2 rounded-md border border-border bg-surface pr-1 pl-1.5 text-sm pointer-coarse:h-11">
      {file.type.startsWith('image/') ? <Thumbnail file={file} /> : <KindIcon file={file} />}
      <span id={id} title={file.name} className="max-w-45 truncate">
        {file.name}
      </span>
      <IconButton
        size="icon-xs"
        label={removeLabel}
        aria-describedby={id}
        disabled={disabled}
        className="text-muted-foreground"
        onClick={onRemove}
      >
        <X />
      </IconButton>
    </div>
  )
}

function KindIcon({ file }: { file: File }) {
  return <MediaKindIcon kind={mediaKindFromMime(file.type)} className="size-4 shrink-0 text-muted-foreground" />
}

/** Tells pasted pictures apart, whose names are all alike. */
function Thumbnail({ file }: { file: File }) {
  const address = useFileAddress(file)
  // Browsers can't draw every kind, such as the photos of some phones.
  const [isUnreadable, setUnreadable] = useState(false)
  if (isUnreadable) return <KindIcon file={file} />
  return (
    <img
      src={address}
      alt=""
      decoding="async"
      className="size-5 shrink-0 rounded-sm bg-muted object-cover"
      onError={() => setUnreadable(true)}
    />
  )
}
