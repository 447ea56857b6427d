import { fileNameOf } from '@/markdown/file-links'
import { imageAddress } from '@/markdown/image-address'
import type { LightboxImage } from '@/markdown/lightbox'
import type { ChatMessage, MediaItem } from './chat-message'

/** Every picture and video of a conversation once, in its order, for one lightbox over all of them. */
export function collectTimelineImages(messages: readonly ChatMessage[]): LightboxImage[] {
  const found = new Map<string, LightboxImage>()
  for (const message of messages) {
    for (const image of imagesOf(message)) {
      const address = image.src.split('?')[0] as string
      if (!found.has(address)) found.set(address, image)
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
    const [address = ''] = target.split('"')
    const src = imageAddress(address.trim().replace(/^<|>$/g, ''))
    return address ? { src, alt, fileName: alt || fileNameOf(src) || 'image' } : []
  })
}

/**
 * What stands in the round brackets may have brackets and, after the address, a title in quotes. No two parts of the
 * pattern fit the same letter and none grows without end, or a text made for it would keep the page busy for minutes.
 */
const MARKDOWN_IMAGE = /!\[([^[\]]*)\]\(((?:[^()"]|\([^()]*\)|"[^"]{0,300}"){0,3000})\)/g
