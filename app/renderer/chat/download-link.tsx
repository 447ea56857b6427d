import { Download } from 'lucide-react'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { cn } from '@/foundation/ui/cn'
import { safeAddress } from '@/markdown/safe-address'
import type { MediaItem } from './chat-message'

interface DownloadLinkProps {
  item: MediaItem
  /** What it is saved as. */
  name: string
  label: string
  /** The label names the file by itself. */
  isWholeLabel?: boolean
  className?: string
}

/** Saves a file of a message. Nothing for one that can't be had. */
export function DownloadLink({ item, name, label, isWholeLabel, className }: DownloadLinkProps) {
  const address = downloadAddressOf(item)
  if (!address) return null
  return (
    <a
      href={address}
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

export function downloadAddressOf({ status, downloadUrl }: MediaItem): string | undefined {
  return status === 'available' && downloadUrl ? resolveApiUrl(safeAddress(downloadUrl)) : undefined
}
