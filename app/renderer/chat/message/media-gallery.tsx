import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { serverTime } from '@/foundation/connection/server-clock'
import { openExternalUrl, resolveApiUrl } from '@/foundation/connection/urls'
import { isTextPreviewable } from '@/foundation/files/file-types'
import { formatFileStamp } from '@/foundation/format/dates'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { isMarkdownFileName } from '@/markdown/file-links'
import { isSameImage, useImageLightbox } from '@/markdown/lightbox'
import { useFilePreview } from '@/markdown/markdown-renderer'
import { safeUrl } from '@/markdown/safe-url'
import { SignedMediaImage } from '@/markdown/signed-media-image'
import type { MediaItem } from '../chat-message'
import { DownloadLink, downloadUrlOf } from '../download-link'
import { MediaKindIcon } from '../media-kind-icon'
import { type AddMediaToKnowledge, AddToKnowledgeButton } from './add-to-knowledge-button'

interface MediaGalleryProps {
  items: MediaItem[]
  /** The workspace whose knowledge base receives added files. */
  teamId?: string
  /** The default description of a file that is added to the knowledge base. */
  messageAnnotation?: string
  onAddMediaToKnowledge?: AddMediaToKnowledge
}

/** The files of an answer that is still being streamed: images as cards, all others as chips. */
export function MediaGallery({ items, teamId, messageAnnotation, onAddMediaToKnowledge }: MediaGalleryProps) {
  const { allImages, openImage } = useImageLightbox()
  const { showFile, preview } = useFilePreview()
  if (items.length === 0) return null
  const images = items.filter(({ kind }) => kind === 'image')
  const files = items.filter(({ kind }) => kind !== 'image')
  const knowledge = { teamId, annotation: messageAnnotation, onAdd: onAddMediaToKnowledge }

  /** The conversation's lightbox contains an image only once its message is complete. Until then it opens alone. */
  function openPicture(item: MediaItem) {
    const url = item.viewUrl ?? ''
    if (allImages.some(({ src }) => isSameImage(src, url))) openImage(url)
    else open(item)
  }

  function open(item: MediaItem) {
    const url = viewUrlOf(item)
    const downloadUrl = downloadUrlOf(item)
    if (!url) return
    const file = { name: item.fileName || 'file', url, downloadUrl }
    if (item.kind === 'image' || item.kind === 'audio' || item.kind === 'video') {
      void showFile({ ...file, kind: item.kind })
    } else if (isTextPreviewable(file.name)) {
      void showFile({ ...file, kind: 'text', isMarkdown: isMarkdownFileName(file.name) })
    } else if (downloadUrl) {
      void openExternalUrl(downloadUrl)
    }
  }

  return (
    <div className="flex flex-col gap-3">
      {images.length > 0 && (
        <div className="grid items-start gap-3 sm:grid-cols-2">
          {images.map((item) => (
            <ImageCard key={item.id} item={item} onOpen={() => openPicture(item)}>
              <AddToKnowledgeButton
                item={item}
                {...knowledge}
                className="h-9 w-full rounded-t-none border-border border-t"
              />
            </ImageCard>
          ))}
        </div>
      )}
      {files.length > 0 && (
        <div className="flex flex-wrap gap-2">
          {files.map((item) => (
            <FileItem key={item.id} item={item} onOpen={() => open(item)}>
              <AddToKnowledgeButton item={item} {...knowledge} labelClassName="max-sm:hidden" />
            </FileItem>
          ))}
        </div>
      )}
      {preview}
    </div>
  )
}

interface ItemProps {
  item: MediaItem
  onOpen: () => void
  children: ReactNode
}

function ImageCard({ item, onOpen, children }: ItemProps) {
  const { t } = useTexts('chat')
  const url = viewUrlOf(item)
  return (
    <figure className="group overflow-hidden rounded-lg border border-border bg-surface">
      <div className="relative">
        {url ? (
          <button type="button" className="block w-full focus-visible:-outline-offset-2" onClick={onOpen}>
            <SignedMediaImage
              src={url}
              alt={item.fileName || t('media.image')}
              loading="lazy"
              className="h-52 w-full bg-muted object-cover"
            />
          </button>
        ) : (
          <Unavailable />
        )}
        <div className="pointer-events-none absolute inset-x-0 bottom-0 flex items-center gap-2 bg-linear-to-t from-black/70 to-transparent px-3 pt-8 pb-2 text-white text-xs opacity-0 transition-opacity group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
          <span className="min-w-0 flex-1 truncate">{item.fileName}</span>
          {Boolean(item.size) && <span className="tabular-nums">{formatFileSize(item.size)}</span>}
          <DownloadLink
            item={item}
            name={mediaDownloadName(item)}
            label={t('common:download')}
            className="pointer-events-auto bg-black/40 text-white hover:bg-black/70 hover:text-white"
          />
        </div>
      </div>
      {item.prompt && (
        <figcaption title={item.prompt} className="px-3 py-2 text-muted-foreground text-sm">
          <span className="line-clamp-2">{item.prompt}</span>
        </figcaption>
      )}
      {children}
    </figure>
  )
}

function Unavailable() {
  const { t } = useTexts('chat')
  return (
    <div className="flex h-52 flex-col items-center justify-center gap-2 bg-muted text-muted-foreground text-sm">
      <CircleAlert aria-hidden className="size-5" />
      {t('media.unavailable')}
    </div>
  )
}

function FileItem({ item, onOpen, children }: ItemProps) {
  const { t } = useTexts('chat')
  const name = item.fileName || 'file'
  return (
    <div className="flex max-w-full items-center gap-1 rounded-lg border border-border bg-surface p-1">
      <button
        type="button"
        disabled={!viewUrlOf(item)}
        onClick={onOpen}
        title={name}
        className="flex min-h-7 min-w-0 items-center gap-2 rounded-md px-2 text-sm enabled:hover:bg-muted"
      >
        <MediaKindIcon kind={item.kind} className="size-4 shrink-0 text-muted-foreground" />
        <span className="max-w-44 truncate">{name}</span>
        {item.status === 'missing' && <span className="truncate text-danger text-xs">{t('media.unavailable')}</span>}
        {Boolean(item.size) && (
          <span className="shrink-0 text-muted-foreground text-xs tabular-nums">{formatFileSize(item.size)}</span>
        )}
      </button>
      <DownloadLink item={item} name={name} label={t('common:download')} />
      {children}
    </div>
  )
}

function viewUrlOf(item: MediaItem): string | undefined {
  return item.status === 'available' && item.viewUrl ? resolveApiUrl(safeUrl(item.viewUrl)) : undefined
}

/** Generated images are stored under a random id. They are saved with the current time as their name. */
function mediaDownloadName({ fileName, mimeType }: MediaItem): string {
  if (mimeType !== 'image/png' || !/^[0-9a-f-]{8,}\.png$/i.test(fileName)) return fileName || 'image'
  return `generated-${formatFileStamp(new Date(serverTime()))}.png`
}
