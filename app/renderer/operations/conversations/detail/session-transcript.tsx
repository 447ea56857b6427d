import { useState } from 'react'
import { adaptHistoryMessages, type KnownTurns } from '@/chat/adapt-history-messages'
import type { ChatHistoryMessage, ChatMessage } from '@/chat/chat-message'
import { MessageBubble } from '@/chat/message-bubble'
import { collectTimelineImages } from '@/chat/timeline-images'
import { withUniqueIds } from '@/chat/unique-ids'
import { VirtualMessages } from '@/chat/virtual-messages'
import { ImageLightboxProvider } from '@/markdown/lightbox'
import { isSystemMessage, isVisibleSessionMessage } from '../session-texts'
import { SystemMessageNotice } from './system-message-notice'

/** The messages of a session, scrolled to the newest. */
export function SessionTranscript({ messages }: { messages: ChatHistoryMessage[] }) {
  const [known] = useState<KnownTurns>(() => new WeakMap())
  const shown = adaptHistoryMessages(messages, known).filter(isVisibleSessionMessage)
  const rows = withUniqueIds(shown.map((message) => ({ id: `${message.role} ${message.timestamp}`, message })))
  return (
    <ImageLightboxProvider images={collectTimelineImages(shown)}>
      <VirtualMessages items={rows} estimateHeight={estimateHeight} older={NO_OLDER_MESSAGES}>
        {({ message }) =>
          isSystemMessage(message) ? (
            <SystemMessageNotice content={message.content} />
          ) : (
            <MessageBubble message={message} />
          )
        }
      </VirtualMessages>
    </ImageLightboxProvider>
  )
}

/** The gateway sends the complete transcript at once. */
const NO_OLDER_MESSAGES = { hasMore: false, loadingOlder: false, onLoadOlder: () => {}, messageCount: 0 }

function estimateHeight({ message: { content, toolDetails = [] } }: { message: ChatMessage }): number {
  return 64 + Math.ceil(content.length / 90) * 22 + toolDetails.length * 46
}
