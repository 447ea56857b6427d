import { X } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import type { InboxConversation } from '../inbox-conversation'
import type { ConversationUsage } from '../transcript'
import { CareSubscriptionCard } from './care-subscription-card'
import { ChannelCard } from './channel-card'
import { CustomerCard } from './customer-card'
import { SummaryCard } from './summary-card'

interface CustomerCopilotPanelProps {
  conversation: InboxConversation
  usage: ConversationUsage | undefined
  /** Where it lies over the conversation instead of beside it. */
  onClose?: () => void
}

/** Everything about the customer and the conversation beside what was said. Another one needs another instance. */
export function CustomerCopilotPanel({ conversation, usage, onClose }: CustomerCopilotPanelProps) {
  const { t } = useTexts('customer-inbox')
  return (
    <div className="flex flex-col gap-3 p-3">
      {onClose && (
        <div className="flex items-center justify-between">
          <p className="font-semibold text-base">{t('customerPanel.title')}</p>
          <IconButton label={t('customerPanel.close')} onClick={onClose}>
            <X />
          </IconButton>
        </div>
      )}
      <CustomerCard conversation={conversation} />
      <CareSubscriptionCard conversationId={conversation.id} />
      <SummaryCard conversation={conversation} />
      <ChannelCard conversation={conversation} usage={usage} />
    </div>
  )
}
