import { MessagesSquare } from 'lucide-react'
import { useState } from 'react'
import { adaptHistoryMessages, type KnownTurns } from '@/chat/adapt-history-messages'
import type { ChatMessage } from '@/chat/chat-message'
import { withUniqueIds } from '@/chat/unique-ids'
import { VirtualMessages } from '@/chat/virtual-messages'
import { type Texts, useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useAnnounced } from '@/foundation/ui/use-announced'
import { ImageLightboxProvider, type LightboxImage } from '@/markdown/lightbox'
import { getConversationDisplayName } from '../conversation-names'
import type { InboxConversation } from '../inbox-conversation'
import { InboxMessageBubble } from '../message/inbox-message-bubble'
import { getMessageTone, isEmptyMessage } from '../message/message-tone'
import { buildMessagePreview, splitGroupContext } from '../message-texts'
import { messagesOf, type Transcript, transcriptMessageKey } from '../transcript'
import { useOlderMessages, useTranscript } from '../use-transcript'

interface ConversationTranscriptProps {
  conversation: InboxConversation
  /** Increased with every reply that is sent, to scroll to it. */
  scrollTrigger: number
}

/** The messages of a conversation. Render a new instance for each conversation. */
export function ConversationTranscript({ conversation, scrollTrigger }: ConversationTranscriptProps) {
  const { t } = useTexts('customer-inbox')
  const query = useTranscript(conversation.id)
  // The skeleton appears with a delay of its own. `DataState` would add a second one.
  if (query.isPending) return <TranscriptSkeleton />
  return (
    <DataState
      query={query}
      retryLabel={t('loading.retry')}
      skeleton={<TranscriptSkeleton />}
      isEmpty={(transcript) => messagesOf(transcript).length === 0}
      empty={
        <EmptyState
          icon={MessagesSquare}
          title={t('empty.historyTitle')}
          description={t('empty.historyDescription')}
          className="m-auto"
        />
      }
    >
      {(transcript) => <Messages transcript={transcript} conversation={conversation} scrollTrigger={scrollTrigger} />}
    </DataState>
  )
}

function Messages({
  transcript,
  conversation,
  scrollTrigger,
}: ConversationTranscriptProps & { transcript: Transcript }) {
  const { t } = useTexts('customer-inbox')
  const customerName = getConversationDisplayName(conversation)
  const [known] = useState<KnownTurns>(() => new WeakMap())
  const older = useOlderMessages(conversation.id)
  const stored = messagesOf(transcript)
  const messages = adaptHistoryMessages(stored, known).filter((message) => !isEmptyMessage(message))
  const announced = messages.findLast((message) => isAnnounced(message))
  useAnnounced(announced ? announcementOf(announced, customerName, t) : '', announced && rowIdOf(announced))
  const rows = withUniqueIds(messages.map((message) => ({ id: rowIdOf(message), message })))
  return (
    <ImageLightboxProvider images={messages.flatMap(imagesOf)}>
      <VirtualMessages
        items={rows}
        estimateHeight={estimateHeight}
        scrollTrigger={scrollTrigger}
        older={{
          hasMore: transcript.pages.at(-1)?.hasMore ?? false,
          loadingOlder: older.isLoading,
          onLoadOlder: older.load,
          messageCount: stored.length,
          failure: older.hasFailed && (
            <span className="flex items-center gap-2 px-4 text-muted-foreground text-sm">
              {t('loading.olderFailed')}
              <Button type="button" variant="outline" size="sm" onClick={older.load}>
                {t('loading.retry')}
              </Button>
            </span>
          ),
        }}
      >
        {({ message }) => <InboxMessageBubble message={message} customerName={customerName} />}
      </VirtualMessages>
    </ImageLightboxProvider>
  )
}

/** Screen readers announce neither the staff's own replies nor the agent's internal activity. */
function isAnnounced(message: ChatMessage): boolean {
  return message.visibility !== 'human_operator' && getMessageTone(message).tone !== 'internal'
}

function announcementOf({ role, content }: ChatMessage, customerName: string, t: Texts<'customer-inbox'>['t']): string {
  const name = role === 'user' ? splitGroupContext(content).senderPrefix || customerName : t('sender.ai')
  return `${name}: ${buildMessagePreview(content, t)}`
}

function rowIdOf(message: ChatMessage): string {
  // Results of tools whose calls aren't loaded may differ only in their call id.
  return `${transcriptMessageKey(message)} ${message.toolDetails?.[0]?.toolCallId ?? ''}`
}

function imagesOf({ mediaItems = [] }: ChatMessage): LightboxImage[] {
  return mediaItems.flatMap(({ kind, viewUrl, fileName, size, downloadUrl }) =>
    kind === 'image' && viewUrl ? { src: viewUrl, alt: fileName, fileName, size, downloadUrl } : [],
  )
}

function estimateHeight({ message }: { message: ChatMessage }): number {
  const { content, thinking, toolDetails = [], mediaItems = [] } = message
  const lines = content.split('\n').reduce((sum, line) => sum + 1 + Math.floor(line.length / 60), 0)
  return 42 + lines * 22 + (thinking ? 60 : 0) + toolDetails.length * 46 + (mediaItems.length ? 240 : 0)
}

export function TranscriptSkeleton() {
  return (
    <div aria-hidden className="flex appear-late flex-col gap-5 p-4">
      {[1, 2, 3, 4].map((row) => (
        <div key={row} className={cn('flex gap-2.5', row % 2 === 0 && 'flex-row-reverse')}>
          <Skeleton className="size-7 shrink-0 rounded-full" />
          <Skeleton className="h-16 w-3/5 rounded-xl" />
        </div>
      ))}
    </div>
  )
}
