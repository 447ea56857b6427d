import { Download } from 'lucide-react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { cn } from '@/foundation/ui/cn'
import { safeUrl } from '@/markdown/safe-url'
import type { MediaItem } from './chat-message'

interface DownloadLinkProps {
  item: MediaItem
  /** The name of the saved file. */
  name: string
  label: string
  /** The label already contains the file name. */
  isWholeLabel?: boolean
  className?: string
}

/** A button that saves a file of a message. Renders nothing if the file isn't available. */
export function DownloadLink({ item, name, label, isWholeLabel, className }: DownloadLinkProps) {
  const url = downloadUrlOf(item)
  if (!url) return null
  return (
    <a
      href={url}
      download={name}
      title={label}
      aria-label={isWholeLabel ? label : `${label}: ${name}`}
      className={cn(
        'flex size-7 shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-11',
        className,
      )}
    >
      <Download aria-hidden className="size-4" />
    </a>
  )
}

export function downloadUrlOf({ status, downloadUrl }: MediaItem): string | undefined {
  return status === 'available' && downloadUrl ? resolveApiUrl(safeUrl(downloadUrl)) : undefined
}
