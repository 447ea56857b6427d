import { fileNameOf } from '@/markdown/file-links'
import { imageUrl } from '@/markdown/image-url'
import type { LightboxImage } from '@/markdown/lightbox'
import type { ChatMessage, MediaItem } from './chat-message'

/** Returns every image and video of a conversation once, in order, for a lightbox that browses all of them. */
export function collectTimelineImages(messages: readonly ChatMessage[]): LightboxImage[] {
  const found = new Map<string, LightboxImage>()
  for (const message of messages) {
    for (const image of imagesOf(message)) {
      const url = image.src.split('?')[0] as string
      if (!found.has(url)) found.set(url, image)
    }
  }
  return [...found.values()]
}

const knownImages = new WeakMap<ChatMessage, LightboxImage[]>()

function imagesOf(message: ChatMessage): LightboxImage[] {
  const known = knownImages.get(message)
  if (known) return known
  const images = [...(message.mediaItems ?? []).flatMap(mediaImage), ...markdownImages(message.content ?? '')]
  knownImages.set(message, images)
  return images
}

function mediaImage({ kind, viewUrl, fileName, size, mimeType, downloadUrl }: MediaItem): LightboxImage[] {
  if (!viewUrl || (kind !== 'image' && kind !== 'video')) return []
  return [{ src: viewUrl, alt: fileName || '', fileName, size, mimeType, downloadUrl }]
}

function markdownImages(text: string): LightboxImage[] {
  return [...text.matchAll(MARKDOWN_IMAGE)].flatMap(([, alt = '', target = '']) => {
    const [url = ''] = target.split('"')
    const src = imageUrl(url.trim().replace(/^<|>$/g, ''))
    return url ? { src, alt, fileName: alt || fileNameOf(src) || 'image' } : []
  })
}

/**
 * Matches `![alt](url "title")`, where the URL may contain brackets. The alternatives don't overlap and their number is
 * limited, to prevent ReDoS: a crafted text would block the page for minutes.
 */
const MARKDOWN_IMAGE = /!\[([^[\]]*)\]\(((?:[^()"]|\([^()]*\)|"[^"]{0,300}"){0,3000})\)/g
