import { FileCode, FileText, Image, type LucideIcon, Mic, Play, Video } from 'lucide-react'
import { useState } from 'react'
import { openExternalUrl, resolveApiUrl } from '@/foundation/connection/urls'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { fileNameOf } from '@/markdown/file-links'
import { isSameImage, MediaLightbox, useImageLightbox } from '@/markdown/lightbox'
import { SignedMediaImage } from '@/markdown/signed-media-image'
import type { MediaItem } from './chat-message'
import { DownloadLink, downloadUrlOf } from './download-link'
import { type AddMediaToKnowledge, AddToKnowledgeButton } from './message/add-to-knowledge-button'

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

/** A file that the text refers to. Without `item` it only shows that there was a file. */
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
  const picture = isMissing || (item.kind !== 'image' && item.kind !== 'video') ? undefined : item.viewUrl
  const name = item.fileName.split('?')[0] || fileNameOf(item.viewUrl ?? '') || 'file'
  const downloadUrl = downloadUrlOf(item)
  const details = [item.kind.toUpperCase(), item.size && item.size > 0 && formatFileSize(item.size)]

  function open() {
    if (picture && allImages.some(({ src }) => isSameImage(src, picture))) openImage(picture)
    else if (picture) setIsAlone(true)
    else if (downloadUrl) void openExternalUrl(downloadUrl)
  }

  return (
    <div
      className={cn(
        'grid min-w-0 grid-cols-[minmax(0,1fr)_auto] rounded-lg border border-border bg-surface text-foreground',
        picture && 'max-w-82',
      )}
    >
      <button
        type="button"
        disabled={isMissing || !(item.downloadUrl || item.viewUrl)}
        title={isMissing ? t('media.unavailable') : name}
        onClick={open}
        className="col-span-full row-start-1 grid grid-cols-subgrid rounded-[inherit] text-left enabled:hover:bg-muted"
      >
        {picture && <Thumbnail kind={item.kind} url={picture} />}
        <span className="flex h-14 min-w-0 items-center gap-2.5 px-2">
          {!picture && <KindIcon kind={item.kind} />}
          <span className="min-w-0 flex-1">
            <span className="block truncate font-medium text-sm">{name}</span>
            <span className="block truncate text-muted-foreground text-xs">
              {isMissing ? t('media.unavailable') : details.filter(Boolean).join(' · ')}
            </span>
          </span>
        </span>
      </button>
      <div className="col-start-2 row-start-1 flex h-14 items-center gap-1 self-end pr-2 empty:hidden">
        <AddToKnowledgeButton
          item={item}
          teamId={teamId}
          annotation={annotation}
          onAdd={onAddMediaToKnowledge}
          labelClassName={picture ? 'hidden' : 'max-sm:hidden'}
        />
        <DownloadLink item={item} name={name} label={t('message.downloadFile')} />
      </div>
      {isAlone && picture && (
        <MediaLightbox images={[{ ...item, src: picture, alt: name }]} onClose={() => setIsAlone(false)} />
      )}
    </div>
  )
}

function Thumbnail({ kind, url }: { kind: string; url: string }) {
  const look = 'aspect-video w-full rounded-t-[inherit] bg-muted object-cover'
  if (kind === 'image') {
    return <SignedMediaImage src={url} alt="" loading="lazy" className={cn('col-span-full', look)} />
  }
  return (
    <span className="relative col-span-full rounded-t-[inherit]">
      {/* Not an object URL, which would need the whole video. Starts at 0.5 s, because the first frame is often black. */}
      <video muted playsInline preload="metadata" src={`${resolveApiUrl(url)}#t=0.5`} className={look} />
      <Play
        aria-hidden
        className="absolute inset-0 m-auto size-11 rounded-full bg-black/60 fill-white p-3 text-white"
      />
    </span>
  )
}

function KindIcon({ kind }: { kind: string }) {
  const Icon = MEDIA_KIND_ICONS[kind] ?? FileText
  return (
    <span className="flex size-10 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
      <Icon aria-hidden className="size-5" />
    </span>
  )
}
