import { type RefObject, useState } from 'react'
import { FileDropZone } from '@/foundation/files/file-drop-zone'
import { useTexts } from '@/foundation/texts/use-texts'
import { AvailabilityBox } from './availability-box'
import { canReply } from './channel-runtime'
import { ConversationHeader, type ConversationHeaderProps } from './conversation-header'
import { ConversationTranscript } from './conversation-transcript'
import { ReplyComposer } from './reply-composer'
import { attachToDraft, useReplyDraft } from './reply-drafts'
import type { ChannelRecovery } from './use-channel-recovery'

interface ConversationPaneProps extends ConversationHeaderProps {
  recovery: ChannelRecovery
  /** The reply's text field; null while the conversation can't be answered. */
  composer: RefObject<HTMLTextAreaElement | null>
}

/** One conversation: header, messages and composer. Render a new instance for each conversation. */
export function ConversationPane({ recovery, composer, ...header }: ConversationPaneProps) {
  const { conversation } = header
  const { t } = useTexts('customer-inbox')
  const [sentReplies, setSentReplies] = useState(0)
  const isSending = useReplyDraft(conversation.id).state === 'sending'
  const isOpen = canReply(conversation)
  return (
    <FileDropZone
      onDrop={isOpen && !isSending ? (files) => attachToDraft(conversation.id, files) : undefined}
      hint={t('composer.dropHint')}
      className="flex min-h-0 flex-1 flex-col"
    >
      <ConversationHeader {...header} />
      <div className="flex min-h-10 flex-1 flex-col [&>[role=alert]]:m-3">
        <ConversationTranscript conversation={conversation} scrollTrigger={sentReplies} />
      </div>
      {isOpen ? (
        <ReplyComposer
          conversation={conversation}
          field={composer}
          onSent={() => setSentReplies((count) => count + 1)}
        />
      ) : (
        <AvailabilityBox conversation={conversation} recovery={recovery} />
      )}
    </FileDropZone>
  )
}
