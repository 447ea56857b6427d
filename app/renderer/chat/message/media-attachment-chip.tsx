import { Download, FileCode, FileText, Image, type LucideIcon, Mic, Video } from 'lucide-react'
import { useState } from 'react'
import { openExternalUrl, resolveApiUrl } from '@/foundation/connection/addresses'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import type { MediaItem } from '../chat-message'
import { useImageLightbox } from '../lightbox'
import { MediaLightbox } from '../markdown/media-lightbox'
import { safeAddress } from '../markdown/safe-address'
import { SignedMediaImage } from '../signed-media-image'
import { useSignedMediaUrl } from '../use-signed-media-url'
import { type AddMediaToKnowledge, AddToKnowledgeButton } from './add-to-knowledge-button'

const MEDIA_KIND_ICONS: Record<string, LucideIcon> = {
  image: Image,
  video: Video,
  animation: Video,
  audio: Mic,
  voice: Mic,
  document: FileText,
  code: FileCode,
}

interface KnowledgeProps {
  teamId?: string
  annotation?: string
  onAddMediaToKnowledge?: AddMediaToKnowledge
}

/** A file that the text mentions. Without the file itself it only says that there was one. */
export function MediaSegmentChip({
  mediaType,
  item,
  ...knowledge
}: { mediaType: string; item?: MediaItem } & KnowledgeProps) {
  const { t, tOr } = useTexts('chat')
  if (item) return <MediaAttachmentChip item={item} {...knowledge} />
  const Icon = MEDIA_KIND_ICONS[mediaType] ?? FileText
  return (
    <span className="inline-flex items-center gap-1.5 self-start rounded-md bg-muted px-2 py-1 text-muted-foreground text-sm">
      <Icon aria-hidden className="size-3.5" />
      {tOr(`media.${mediaType}`, mediaType)} {t('media.attached')}
    </span>
  )
}

function MediaAttachmentChip({
  item,
  teamId,
  annotation,
  onAddMediaToKnowledge,
}: { item: MediaItem } & KnowledgeProps) {
  const { t } = useTexts('chat')
  const { allImages, openImage } = useImageLightbox()
  const [isAlone, setIsAlone] = useState(false)
  const isMissing = item.status === 'missing'
  const name = nameOf(item)
  const downloadAddress = !isMissing && item.downloadUrl ? resolveApiUrl(safeAddress(item.downloadUrl)) : undefined
  const details = [item.kind.toUpperCase(), item.size && item.size > 0 && formatFileSize(item.size)]

  function open() {
    const isPicture = (item.kind === 'image' || item.kind === 'video') && item.viewUrl
    if (isPicture && allImages.length > 0) openImage(isPicture)
    else if (isPicture) setIsAlone(true)
    else if (downloadAddress) void openExternalUrl(downloadAddress)
  }

  return (
    <div className="flex min-w-0 items-center gap-1 rounded-lg border border-border bg-surface p-1.5 text-foreground">
      <button
        type="button"
        disabled={isMissing || !(item.downloadUrl || item.viewUrl)}
        title={isMissing ? t('media.unavailable') : name}
        onClick={open}
        className="flex min-w-0 flex-1 items-center gap-2.5 rounded-md text-left enabled:hover:bg-muted disabled:opacity-60"
      >
        <Thumbnail item={item} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium text-sm">{name}</span>
          <span className="block truncate text-muted-foreground text-xs">
            {isMissing ? t('media.unavailable') : details.filter(Boolean).join(' · ')}
          </span>
        </span>
      </button>
      <AddToKnowledgeButton item={item} teamId={teamId} annotation={annotation} onAdd={onAddMediaToKnowledge} isShort />
      {downloadAddress && (
        <a
          href={downloadAddress}
          download={name}
          title={t('message.downloadFile')}
          aria-label={`${t('message.downloadFile')}: ${name}`}
          className="flex size-7 shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-muted hover:text-foreground pointer-coarse:size-9"
        >
          <Download aria-hidden className="size-4" />
        </a>
      )}
      {isAlone && item.viewUrl && (
        <MediaLightbox images={[{ ...item, src: item.viewUrl, alt: name }]} onClose={() => setIsAlone(false)} />
      )}
    </div>
  )
}

function Thumbnail({ item }: { item: MediaItem }) {
  const isShown = item.status === 'available' && Boolean(item.viewUrl)
  const look = 'size-11 shrink-0 rounded-md bg-muted object-cover'
  if (isShown && item.kind === 'image')
    return <SignedMediaImage src={item.viewUrl} alt="" loading="lazy" className={look} />
  if (isShown && item.kind === 'video') return <VideoThumbnail address={item.viewUrl} className={look} />
  const Icon = MEDIA_KIND_ICONS[item.kind] ?? FileText
  return (
    <span className="flex size-11 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
      <Icon aria-hidden className="size-5" />
    </span>
  )
}

/** The picture at half a second: the first one is often black. */
function VideoThumbnail({ address, className }: { address: string | undefined; className: string }) {
  const url = useSignedMediaUrl(address)
  return <video muted playsInline preload="metadata" src={url && `${url}#t=0.5`} className={className} />
}

function nameOf({ fileName, viewUrl }: MediaItem): string {
  const name = fileName || viewUrl?.split('?')[0]?.split('/').at(-1) || 'file'
  return name.split('?')[0] || 'file'
}
