import { safeReplace } from '@/foundation/format/safe-replace'
import { collapseBlankLines } from './collapse-blank-lines'

/** A segment of a message from a chat platform, which marks forwards, replies, files and locations in plain text. */
export type InboundContentSegment =
  | { type: 'forward'; from: string; date: string }
  | { type: 'media'; mediaType: MediaTag }
  | { type: 'video-notice'; content: string }
  | { type: 'markdown'; content: string }
  | { type: 'file'; name: string; mime: string; content: string }
  | { type: 'reply'; sender: string; body: string }
  | { type: 'location'; lat: string; lng: string }

export type MediaTag = 'image' | 'video' | 'audio' | 'voice' | 'document' | 'animation'

const FORWARD = /^\[Forwarded from ((?:(?! at ).)*) at ([^\]\n]*)\]\n?/
const REPLY = /\[Replying to ([^[\]]*)\]\n([\s\S]*?)\n\[\/Replying\]/
const FILE = /<file\s+name="([^"]+)"\s+mime="([^"]*)"\s*>([\s\S]*?)<\/file>/g
const MEDIA = /<media:(image|video|audio|voice|document|animation)\b[^>]*>/g
const VIDEO_NOTICE = /\[Video received[^\]]*\]/g
const COORDINATES = /Coordinates:\s*([\d.-]+),\s*([\d.-]+)/

/** Splits a message from a chat platform. Each step removes its matches from the text that the next steps examine. */
export function parseInboundContent(text: string): InboundContentSegment[] {
  let rest = text
  function take<Segment>(pattern: RegExp, toSegment: (...groups: string[]) => Segment, closing = ''): Segment[] {
    const segments: Segment[] = []
    rest = safeReplace(rest, closing, pattern, (...match) => {
      segments.push(toSegment(...match))
      return ''
    })
    return segments
  }

  const forward = take(FORWARD, (_, from = '', date = '') => ({ type: 'forward' as const, from, date }))
  const reply = take(REPLY, (_, sender = '', body = '') => ({ type: 'reply' as const, sender, body }), '\n[/Replying]')
  const files = take(
    FILE,
    (_, name = '', mime = '', content = '') => ({ type: 'file' as const, name, mime, content }),
    '</file>',
  )
  const media = take(MEDIA, (_, tag) => ({ type: 'media' as const, mediaType: tag as MediaTag }), '>')
  const notices = take(VIDEO_NOTICE, (content = '') => ({ type: 'video-notice' as const, content }), ']')
  const location = take(COORDINATES, (_, lat = '', lng = '') => ({ type: 'location' as const, lat, lng }))

  const content = collapseBlankLines(rest)
  const markdown = content ? [{ type: 'markdown' as const, content }] : []
  return [...forward, ...media, ...notices, ...markdown, ...files, ...reply, ...location]
}
