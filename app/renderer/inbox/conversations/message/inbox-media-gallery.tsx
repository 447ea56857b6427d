import { Download, FileArchive, Music } from 'lucide-react'
import type { MediaItem } from '@/chat/chat-message'
import { DownloadLink, downloadUrlOf } from '@/chat/download-link'
import { MediaKindIcon } from '@/chat/media-kind-icon'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { useImageLightbox } from '@/markdown/lightbox'
import { SignedMediaImage } from '@/markdown/signed-media-image'

/** The files of a message: images first, then videos, audio and other files. */
export function InboxMediaGallery({ items }: { items: MediaItem[] }) {
  const images = items.filter(({ kind }) => kind === 'image')
  const others = items.filter(({ kind }) => !['image', 'video', 'audio'].includes(kind))
  return (
    <div className="flex min-w-0 flex-col gap-2 pt-1">
      {images.length > 0 && (
        <div className={cn('grid gap-1.5', images.length > 1 && 'grid-cols-2')}>
          {images.map((item) => (
            <Picture key={item.id} item={item} isAlone={images.length === 1} />
          ))}
        </div>
      )}
      {items.map((item) => item.kind === 'video' && <Video key={item.id} item={item} />)}
      {items.map((item) => item.kind === 'audio' && <Sound key={item.id} item={item} />)}
      {others.length > 0 && (
        <div className={cn('grid gap-1.5', others.length > 1 && 'xl:grid-cols-2')}>
          {others.map((item) => (
            <OtherFile key={item.id} item={item} />
          ))}
        </div>
      )}
    </div>
  )
}

function Picture({ item, isAlone }: { item: MediaItem; isAlone: boolean }) {
  const { openImage } = useImageLightbox()
  const { viewUrl, fileName } = item
  if (!viewUrl) return <UnavailableMediaTile item={item} />
  return (
    <button
      type="button"
      title={fileName}
      onClick={() => openImage(viewUrl)}
      className="relative overflow-hidden rounded-md bg-muted"
    >
      <SignedMediaImage
        src={viewUrl}
        alt={fileName}
        loading="lazy"
        // The fixed height avoids a layout shift when the image loads.
        className={cn('w-full object-cover', isAlone ? 'h-56 min-w-40' : 'aspect-square')}
      />
      <span
        aria-hidden
        className="absolute inset-x-0 bottom-0 truncate bg-black/60 px-2 py-1 text-left text-white text-xs"
      >
        {fileName}
      </span>
    </button>
  )
}

function Video({ item }: { item: MediaItem }) {
  if (!item.viewUrl) return <UnavailableMediaTile item={item} />
  return (
    <div className="overflow-hidden rounded-md border border-border bg-surface">
      {/* biome-ignore lint/a11y/useMediaCaption: customers' videos have no captions */}
      <video controls preload="metadata" src={resolveApiUrl(item.viewUrl)} className="aspect-video w-full bg-black" />
      <MediaFileCaption item={item} />
    </div>
  )
}

function Sound({ item }: { item: MediaItem }) {
  if (!item.viewUrl) return <UnavailableMediaTile item={item} />
  return (
    <div className="rounded-md border border-border bg-surface">
      <MediaFileCaption item={item} withIcon />
      {/* biome-ignore lint/a11y/useMediaCaption: customers' recordings have no captions */}
      <audio controls preload="metadata" src={resolveApiUrl(item.viewUrl)} className="w-full min-w-56 px-2 pb-2" />
    </div>
  )
}

function MediaFileCaption({ item, withIcon }: { item: MediaItem; withIcon?: boolean }) {
  return (
    <div className="flex items-center gap-2 py-1 pr-1 pl-2.5 text-sm">
      {withIcon && <Music aria-hidden className="size-4 shrink-0 text-muted-foreground" />}
      <span title={item.fileName} className="min-w-0 flex-1 truncate">
        {item.fileName}
      </span>
      <MediaDownloadLink item={item} />
    </div>
  )
}

function MediaDownloadLink({ item }: { item: MediaItem }) {
  const { t } = useTexts('customer-inbox')
  const name = item.fileName || t('media.attachment')
  return <DownloadLink item={item} name={item.fileName} label={t('media.download', { name })} isWholeLabel />
}

function OtherFile({ item }: { item: MediaItem }) {
  const { t } = useTexts('customer-inbox')
  const url = downloadUrlOf(item)
  if (!url) return <UnavailableMediaTile item={item} />
  const details = [item.mimeType || item.kind, item.size && formatFileSize(item.size)]
  return (
    <a
      href={url}
      target="_blank"
      rel="noreferrer"
      className="flex min-w-0 items-center gap-2.5 rounded-md border border-border bg-surface px-2.5 py-2 hover:bg-muted"
    >
      <ItemIcon item={item} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium text-sm">{item.fileName || t('media.attachment')}</span>
        <span className="block truncate text-muted-foreground text-xs">{details.filter(Boolean).join(' · ')}</span>
      </span>
      <Download aria-hidden className="size-4 shrink-0 text-muted-foreground" />
    </a>
  )
}

const UNAVAILABLE: Record<string, 'imageUnavailable' | 'videoUnavailable' | 'audioUnavailable' | undefined> = {
  image: 'imageUnavailable',
  video: 'videoUnavailable',
  audio: 'audioUnavailable',
}

/** Shown instead of a file that isn't available on the server. */
function UnavailableMediaTile({ item }: { item: MediaItem }) {
  const { t } = useTexts('customer-inbox')
  return (
    <div className="flex min-w-0 items-center gap-2.5 rounded-md border border-neutral-border border-dashed px-2.5 py-2 text-muted-foreground text-sm">
      <ItemIcon item={item} />
      <span className="min-w-0">
        <span className="block">{t(`media.${UNAVAILABLE[item.kind] ?? 'previewUnavailable'}`)}</span>
        {item.fileName && <span className="block truncate text-xs">{item.fileName}</span>}
      </span>
    </div>
  )
}

function ItemIcon({ item: { fileName, kind } }: { item: MediaItem }) {
  const className = 'size-5 shrink-0 text-muted-foreground'
  if (/\.(zip|rar|7z|tar|gz)$/i.test(fileName)) return <FileArchive aria-hidden className={className} />
  return <MediaKindIcon kind={kind} className={className} />
}
