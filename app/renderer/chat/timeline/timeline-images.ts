import type { ChatMessage, MediaItem } from '../chat-message'
import { imageAddress } from '../image-address'
import type { LightboxImage } from '../lightbox'
import { fileNameOf } from '../markdown/file-links'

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
  return [...text.matchAll(MARKDOWN_IMAGE)].map(([, alt = '', target = '']) => {
    const src = imageAddress(target)
    return { src, alt, fileName: alt || fileNameOf(src) || 'image' }
  })
}

/** The address ends before a title, as in `![alt](address "title")`. An address with blanks has no title. */
const MARKDOWN_IMAGE = /!\[([^\]]*)\]\(\s*<?([^()<>"]*?(?:\([^()]*\)[^()<>"]*?)*)>?\s*(?:"[^"]*"\s*)?\)/g
