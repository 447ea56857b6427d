import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'
import type { MediaItem, MessageMention } from '../chat-message'
import { MediaSegmentChip } from '../media-attachment-chip'
import type { AddMediaToKnowledge } from './add-to-knowledge-button'
import { InlineFileChip } from './inline-file-chip'
import { dropRepeatedFileLinkLines } from './link-lines'
import { MentionText } from './mention-text'
import { ForwardNotice, LocationChip, ReplyQuote, VideoNoticeChip } from './notices'
import { type InboundContentSegment, type MediaTag, parseInboundContent } from './parse-inbound-content'

interface InboundContentViewProps {
  text: string
  role: string
  mediaItems?: MediaItem[]
  mentions?: MessageMention[]
  teamId?: string
  annotation?: string
  onAddMediaToKnowledge?: AddMediaToKnowledge
}

/** Renders a message's text with the replies, files and locations that chat platforms embed in it, and its media. */
export function InboundContentView(props: InboundContentViewProps) {
  const { role, mediaItems = [], mentions, ...knowledge } = props
  const segments = parseInboundContent(dropRepeatedFileLinkLines(props.text))
  const unplacedMedia = mediaByTag(mediaItems)
  const chip = (mediaType: MediaTag, item: MediaItem | undefined, key: string) => (
    <MediaSegmentChip key={key} mediaType={mediaType} item={item} {...knowledge} />
  )
  const shown = segments.map((segment, index) => {
    if (segment.type === 'media') {
      return chip(segment.mediaType, unplacedMedia[LIST_OF_TAG[segment.mediaType]].shift(), `media-${index}`)
    }
    // biome-ignore lint/suspicious/noArrayIndexKey: the segments have no other identity
    return <Segment key={`${segment.type}-${index}`} segment={segment} role={role} mentions={mentions} />
  })
  const chips = (tag: ListTag) => unplacedMedia[tag].map((item, index) => chip(tag, item, `${tag}-${index}`))
  const pictures = [...chips('image'), ...chips('video')]
  const files = [...chips('audio'), ...chips('document')]

  return (
    <div className="flex min-w-0 flex-col gap-2.5">
      {shown}
      {pictures.length + files.length > 0 && (
        <div className={cn('flex flex-col gap-2', shown.length > 0 && 'border-current/10 border-t pt-2.5')}>
          {pictures.length > 0 && (
            // A user's bubble is as wide as its content, and images have no width until they are loaded.
            <div className={cn(PICTURES, role === 'user' && (pictures.length > 1 ? 'w-120' : 'w-72'))}>{pictures}</div>
          )}
          {files.length > 0 && <div className={FILES}>{files}</div>}
        </div>
      )}
    </div>
  )
}

/** One column, or two where there is room. */
const PICTURES = 'grid max-w-full grid-cols-[repeat(auto-fill,minmax(min(100%,14rem),1fr))] items-start gap-2'
const FILES = 'grid grid-cols-[repeat(auto-fit,minmax(min(100%,24rem),1fr))] gap-2'

type ListTag = 'image' | 'video' | 'audio' | 'document'

const LIST_OF_TAG: Record<MediaTag, ListTag> = {
  image: 'image',
  video: 'video',
  animation: 'video',
  audio: 'audio',
  voice: 'audio',
  document: 'document',
}

function mediaByTag(items: MediaItem[]): Record<ListTag, MediaItem[]> {
  const ofKind = (...kinds: string[]) => items.filter(({ kind }) => kinds.includes(kind))
  return {
    image: ofKind('image'),
    video: ofKind('video'),
    audio: ofKind('audio'),
    document: ofKind('document', 'code'),
  }
}

interface SegmentProps {
  segment: Exclude<InboundContentSegment, { type: 'media' }>
  role: string
  mentions?: MessageMention[]
}

function Segment({ segment, role, mentions }: SegmentProps): ReactNode {
  switch (segment.type) {
    case 'forward':
      return <ForwardNotice from={segment.from} date={segment.date} />
    case 'video-notice':
      return <VideoNoticeChip content={segment.content} />
    case 'markdown':
      return <MentionText text={segment.content} role={role} mentions={mentions} />
    case 'file':
      return <InlineFileChip name={segment.name} mime={segment.mime} content={segment.content} />
    case 'reply':
      return <ReplyQuote sender={segment.sender} body={segment.body} />
    case 'location':
      return <LocationChip lat={segment.lat} lng={segment.lng} />
  }
}
