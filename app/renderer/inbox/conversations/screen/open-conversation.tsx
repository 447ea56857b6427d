import { type RefObject, useDeferredValue, useEffect, useState } from 'react'
import { getChannelBadge } from '@/channels/channel-badge'
import { ZaloPersonalQrDialog } from '@/channels/zalo-personal-qr-dialog'
import { useMediaQuery } from '@/foundation/hooks/use-is-narrow-screen'
import { pageLeaveReason } from '@/foundation/leaving/leave-guards'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { getConversationDisplayName } from '../conversation-names'
import type { InboxConversation } from '../inbox-conversation'
import { ConversationPane } from '../pane/conversation-pane'
import type { ChannelRecovery } from '../pane/use-channel-recovery'
import { CustomerCopilotPanel } from '../panel/customer-copilot-panel'
import { PanelDialog } from '../panel/panel-dialog'
import type { ConversationUsage } from '../transcript'

interface OpenConversationProps {
  conversation: InboxConversation
  usage: ConversationUsage | undefined
  recovery: ChannelRecovery
  composer: RefObject<HTMLTextAreaElement | null>
  isPanelShown: boolean
  onShowPanel: (isShown: boolean) => void
  onBack: () => void
  onMarkUnread: () => void
  isMarkingUnread: boolean
}

/**
 * The messages and the customer panel of one conversation. Render a new instance for each conversation. Otherwise an
 * open dialog could send its input to another customer.
 */
export function OpenConversation(props: OpenConversationProps) {
  const { conversation, usage, recovery, isPanelShown, onShowPanel, ...pane } = props
  const { t } = useTexts('customer-inbox')
  const [isDialogOpen, setDialogOpen] = useState(false)
  // On narrower screens, the list and the panel would leave too little space for the messages.
  const isPanelBeside = useMediaQuery('(min-width: 1280px)')
  // The panel stays mounted, but hidden, when a tablet is rotated or the page is zoomed: one of its dialogs may have
  // unsaved input.
  const [wasPanelBeside, setWasPanelBeside] = useState(isPanelBeside)
  if (isPanelBeside && !wasPanelBeside) setWasPanelBeside(true)
  // Closes the panel's dialog when the panel is shown beside the conversation, unless there is unsaved input or a
  // nested dialog.
  useEffect(() => {
    const isUsed = pageLeaveReason() || document.querySelector('[data-nested-dialog-open]')
    if (isPanelBeside && isPanelShown && !isUsed) setDialogOpen(false)
  }, [isPanelBeside, isPanelShown])
  usePublishRecordName(getConversationDisplayName(conversation))
  // Renders the panel after the messages. Rendering both at once would delay the messages on slow devices.
  const isPanelDue = useDeferredValue(true, false)
  return (
    <>
      <section aria-label={t('conversationDetail')} className="flex min-w-0 flex-1 flex-col">
        <ConversationPane
          {...pane}
          conversation={conversation}
          recovery={recovery}
          isPanelBeside={isPanelBeside}
          isPanelOpen={isPanelBeside ? isPanelShown : isDialogOpen}
          onTogglePanel={() => (isPanelBeside ? onShowPanel(!isPanelShown) : setDialogOpen(true))}
        />
      </section>
      {wasPanelBeside && isPanelShown && (
        <aside
          aria-label={t('customerPanel.title')}
          className={cn('w-82.5 shrink-0 overflow-y-auto border-border border-l p-3', !isPanelBeside && 'hidden')}
        >
          {isPanelDue && <CustomerCopilotPanel conversation={conversation} usage={usage} />}
        </aside>
      )}
      {(!isPanelBeside || isDialogOpen) && (
        <PanelDialog open={isDialogOpen} onOpenChange={setDialogOpen} conversation={conversation} usage={usage} />
      )}
      <SignIn conversation={conversation} recovery={recovery} />
    </>
  )
}

function SignIn({ conversation, recovery }: Pick<OpenConversationProps, 'conversation' | 'recovery'>) {
  const { channelInstanceId, channelDisplayName, channelType } = conversation
  if (!channelInstanceId || recovery.signingInId !== channelInstanceId) return null
  return (
    <ZaloPersonalQrDialog
      open
      onOpenChange={(open) => open || recovery.closeSignIn()}
      instanceId={channelInstanceId}
      instanceName={channelDisplayName || getChannelBadge(channelType).label}
      onSuccess={recovery.signedIn}
    />
  )
}
