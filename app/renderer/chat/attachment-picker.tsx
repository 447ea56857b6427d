import { Paperclip, X } from 'lucide-react'
import { type ChangeEvent, useId, useRef, useState } from 'react'
import { mediaKindFromMime } from '@/foundation/files/file-types'
import { useObjectUrl } from '@/foundation/files/use-object-url'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { MediaKindIcon } from './media-kind-icon'

/** A file to send with the next message. */
export interface PendingAttachment {
  file: File
}

interface AttachmentPickerProps {
  files: PendingAttachment[]
  /** Called with the complete new list. */
  onFilesChange: (files: PendingAttachment[]) => void
  disabled?: boolean
  attachLabel: string
  removeLabel: string
  buttonClassName?: string
  previewClassName?: string
  /** Like the `accept` attribute of a file input. */
  accept?: string
}

/**
 * A list of attachments and the button that adds some. The composer uses two: one above the text shows the list and
 * hides its button, the other one beside the text shows only the button.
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
    // Otherwise choosing the same file again would trigger no change event.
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

/** Pasted images have generic names, so only the thumbnail distinguishes them. */
function Thumbnail({ file }: { file: File }) {
  const url = useObjectUrl(file)
  // Browsers can't display every image format, such as the HEIC photos of some phones.
  const [isUnreadable, setUnreadable] = useState(false)
  if (isUnreadable) return <KindIcon file={file} />
  return (
    <img
      src={url}
      alt=""
      decoding="async"
      className="size-5 shrink-0 rounded-sm bg-muted object-cover"
      onError={() => setUnreadable(true)}
    />
  )
}
