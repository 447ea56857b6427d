import type { Texts } from '@/foundation/texts/use-texts'
import { type MediaTagKind, replaceMediaTags } from './media-tags'

type T = Texts<'customer-inbox'>['t']

/*
 * Channels add to the text that the customer wrote: the group's messages since the last reply, the sender's name, tags
 * for files, and placeholder lines for files that could not be fetched.
 */
const GROUP_CONTEXT = /\[Chat messages since your last reply\s*-\s*for context\]\r?\n/i
const CURRENT_MESSAGE = /\n\[Your current message\]\r?\n/i
const SENDER = /^\[From:([^\]]+)\]\s*/i

export interface MediaPlaceholder {
  kind: 'non_text' | 'zalo_outbound_unavailable' | 'image_unavailable' | 'file_unavailable'
  /** Usually the file name. */
  detail?: string
}

/** An optional file name, which may itself contain brackets: "offer[1].pdf". */
const NAMED = String.raw`(?::((?:[^[\]]|\[[^[\]]*\])*))?`
const PLACEHOLDERS: [MediaPlaceholder['kind'], RegExp][] = [
  ['non_text', /^\[User sent a non-text message\]$/i],
  ['zalo_outbound_unavailable', /^\[media unavailable on Zalo Personal\]$/i],
  ['image_unavailable', new RegExp(`^\\[User sent an image${NAMED}\\]$`, 'i')],
  ['file_unavailable', new RegExp(`^\\[User sent a file${NAMED}\\]$`, 'i')],
]

/** Parses the line that channels insert for a file that isn't available. Returns undefined for any other text. */
export function classifyMediaPlaceholder(text: string): MediaPlaceholder | undefined {
  for (const [kind, pattern] of PLACEHOLDERS) {
    const match = pattern.exec(text.trim())
    if (match) return { kind, detail: match[1]?.trim() || undefined }
  }
}

export function formatMediaPlaceholder({ kind, detail: name }: MediaPlaceholder, t: T, isPreview = false): string {
  switch (kind) {
    case 'non_text':
      return t(isPreview ? 'media.unsupportedPreview' : 'media.unsupported')
    case 'image_unavailable':
      return name ? t('media.imageUnavailableNamed', { name }) : t('media.imageUnavailable')
    case 'file_unavailable':
      return name ? t('media.fileUnavailableNamed', { name }) : t('media.fileUnavailable')
    case 'zalo_outbound_unavailable':
      return t('media.zaloOutboundUnavailable')
  }
}

/** Separates the customer's own words from the sender's name and the group's previous messages. */
export function splitGroupContext(text: string) {
  const { context, current } = splitContext(text)
  const message = current.trim()
  const senderPrefix = SENDER.exec(message)?.[1]?.trim() || undefined
  const content = replaceMediaTags(message.replace(SENDER, ''), () => '').trim()
  return {
    cleanContent: content || (senderPrefix ? `[${senderPrefix}]` : ''),
    contextContent: context?.trim() || undefined,
    senderPrefix,
  }
}

function splitContext(text: string): { context?: string; current: string } {
  const header = GROUP_CONTEXT.exec(text)
  const messages = header ? text.slice(header.index + header[0].length) : ''
  const separator = CURRENT_MESSAGE.exec(messages)
  if (!separator) return { current: text }
  return { context: messages.slice(0, separator.index), current: messages.slice(separator.index + separator[0].length) }
}

const TAG_LABELS = {
  image: 'media.previewImage',
  audio: 'media.previewAudio',
  voice: 'media.previewAudio',
  video: 'media.previewVideo',
  file: 'media.previewFile',
  document: 'media.previewFile',
} as const satisfies Record<MediaTagKind, string>

/** The text of a message in the conversation list. */
export function buildMessagePreview(text: string, t: T): string {
  const message = splitContext(text).current.trim().replace(SENDER, '').trim()
  const placeholder = classifyMediaPlaceholder(message)
  if (placeholder) return formatMediaPlaceholder(placeholder, t, true)
  return replaceMediaTags(message, (kind) => t(kind ? TAG_LABELS[kind] : 'media.previewAttachment')).trim()
}
