import { ChevronLeft, ChevronRight, Download, X } from 'lucide-react'
import { createContext, type MouseEvent, type ReactNode, use, useEffect, useState } from 'react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import {
  DialogPrimitiveContent,
  DialogPrimitiveOverlay,
  DialogPrimitivePortal,
  DialogPrimitiveRoot,
} from '@/foundation/ui/dialog'
import { ExternalImage } from './blocks/external-image'
import { SignedMediaImage } from './signed-media-image'
import { useSignedMediaUrl } from './use-signed-media-url'

/** An image or video in a lightbox. It is identified by its `src` without the query, because signatures change. */
export interface LightboxImage {
  src: string
  alt: string
  fileName?: string
  size?: number
  downloadUrl?: string
  mimeType?: string
}

interface ImageLightbox {
  /** Shows the image with this URL in full size. Does nothing if the image isn't in the list. */
  openImage: (url: string) => void
  allImages: readonly LightboxImage[]
}

const LightboxContext = createContext<ImageLightbox>({ openImage() {}, allImages: [] })

/** Lets its children show the given images and videos in full size, where users can browse through all of them. */
export function ImageLightboxProvider({ images, children }: { images: LightboxImage[]; children: ReactNode }) {
  const [index, setIndex] = useState<number>()

  function openImage(url: string) {
    const found = images.findIndex((image) => isSameImage(image.src, url))
    if (found >= 0) setIndex(found)
  }

  return (
    <LightboxContext value={{ openImage, allImages: images }}>
      {children}
      {index !== undefined && images[index] && (
        <MediaLightbox images={images} index={index} onIndexChange={setIndex} onClose={() => setIndex(undefined)} />
      )}
    </LightboxContext>
  )
}

export function useImageLightbox(): ImageLightbox {
  return use(LightboxContext)
}

/** Compares URLs without their query, which contains a signature that changes with every response. */
export function isSameImage(url: string, other: string): boolean {
  return url.split('?')[0] === other.split('?')[0]
}

interface MediaLightboxProps {
  images: readonly LightboxImage[]
  index?: number
  onIndexChange?: (index: number) => void
  onClose: () => void
}

/** Shows an image or video in full size, with buttons to browse if there are several. */
export function MediaLightbox({ images, index = 0, onIndexChange, onClose }: MediaLightboxProps) {
  const { t } = useTexts('common')
  const item = images[index]
  const isPaged = images.length > 1 && onIndexChange !== undefined
  const previous = isPaged && index > 0 ? () => onIndexChange(index - 1) : undefined
  const next = isPaged && index < images.length - 1 ? () => onIndexChange(index + 1) : undefined
  useArrowKeys(previous, next)

  if (!item) return null
  const caption = [isPaged && `${index + 1} / ${images.length}`, item.fileName, sizeText(item.size)].filter(Boolean)

  return (
    <DialogPrimitiveRoot open onOpenChange={(open) => open || onClose()}>
      <DialogPrimitivePortal>
        <DialogPrimitiveOverlay
          forceRender
          className="fixed inset-0 z-50 bg-black/85 transition-opacity data-starting-style:opacity-0"
        />
        <DialogPrimitiveContent
          aria-label={item.fileName || item.alt || t('markdown.image')}
          className="fixed inset-0 z-50 flex flex-col items-center justify-center gap-3 text-white outline-none"
          onClick={(event: MouseEvent) => event.target === event.currentTarget && onClose()}
        >
          <ExternalImage key={item.src} url={item.src} className={LOAD_BUTTON}>
            <LightboxMedia item={item} />
          </ExternalImage>
          {caption.length > 0 && (
            <p className="max-w-[90vw] truncate rounded-full bg-black/50 px-3 py-1 text-sm tabular-nums">
              {caption.join(' · ')}
            </p>
          )}
          <div className="absolute top-3 right-3 flex gap-2">
            {item.downloadUrl && (
              <a
                href={resolveApiUrl(item.downloadUrl)}
                download={item.fileName || item.alt || 'image'}
                title={t('download')}
                aria-label={t('download')}
                className={CONTROL}
              >
                <Download />
              </a>
            )}
            <button type="button" title={t('close')} aria-label={t('close')} className={CONTROL} onClick={onClose}>
              <X />
            </button>
          </div>
          {previous && (
            <button
              type="button"
              title={t('previous')}
              aria-label={t('previous')}
              className={`${CONTROL} absolute top-1/2 left-3 -translate-y-1/2`}
              onClick={previous}
            >
              <ChevronLeft />
            </button>
          )}
          {next && (
            <button
              type="button"
              title={t('next')}
              aria-label={t('next')}
              className={`${CONTROL} absolute top-1/2 right-3 -translate-y-1/2`}
              onClick={next}
            >
              <ChevronRight />
            </button>
          )}
        </DialogPrimitiveContent>
      </DialogPrimitivePortal>
    </DialogPrimitiveRoot>
  )
}

const CONTROL =
  'flex size-10 items-center justify-center rounded-full bg-black/50 text-white transition-colors hover:bg-black/75 focus-visible:outline-white pointer-coarse:size-11 [&_svg]:size-5'

const LOAD_BUTTON =
  'flex min-h-11 max-w-[90vw] items-center gap-2 rounded-md bg-white/15 px-4 py-2 text-sm transition-colors hover:bg-white/25 focus-visible:outline-white [&_svg]:size-5 [&_svg]:shrink-0'

function LightboxMedia({ item }: { item: LightboxImage }) {
  const { t } = useTexts('common')
  const size = 'max-h-[85vh] max-w-[90vw] rounded-md'
  if (isVideo(item)) return <Video url={item.src} className={size} />
  return <SignedMediaImage src={item.src} alt={item.alt || t('markdown.image')} className={`${size} object-contain`} />
}

function Video({ url, className }: { url: string; className: string }) {
  const source = useSignedMediaUrl(url)
  /** The URL that is being played. It doesn't change when the local copy is loaded, or the video would restart. */
  const [playing, setPlaying] = useState<string>()
  return (
    // biome-ignore lint/a11y/useMediaCaption: people's own videos come without captions
    <video
      src={playing ?? source}
      onPlaying={() => setPlaying(playing ?? source)}
      controls
      autoPlay
      className={className}
    />
  )
}

function isVideo({ src, mimeType }: LightboxImage): boolean {
  return /\.(mp4|webm|ogg|mov)(\?|$)/i.test(src) || Boolean(mimeType?.startsWith('video/'))
}

function sizeText(size: number | undefined): string | undefined {
  return size && size > 0 ? formatFileSize(size) : undefined
}

function useArrowKeys(previous: (() => void) | undefined, next: (() => void) | undefined) {
  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      // In a media player the arrow keys seek.
      if (event.target instanceof HTMLMediaElement) return
      if (event.key === 'ArrowLeft') previous?.()
      if (event.key === 'ArrowRight') next?.()
    }
    // Capture the event, because the dialog stops the propagation of arrow keys.
    document.addEventListener('keydown', handleKeyDown, true)
    return () => document.removeEventListener('keydown', handleKeyDown, true)
  }, [previous, next])
}
