import type { InboxConversation } from '../inbox-conversation'
import type { ConversationUsage } from '../transcript'
import { CareSubscriptionCard } from './care-subscription-card'
import { ChannelCard } from './channel-card'
import { CustomerCard } from './customer-card'
import { SummaryCard } from './summary-card'

interface CustomerCopilotPanelProps {
  conversation: InboxConversation
  usage: ConversationUsage | undefined
}

/**
 * The panel beside the messages: customer, care campaign, summary and channel. Render a new instance for each
 * conversation.
 */
export function CustomerCopilotPanel({ conversation, usage }: CustomerCopilotPanelProps) {
  return (
    <div className="flex flex-col gap-3">
      <CustomerCard conversation={conversation} />
      <CareSubscriptionCard conversationId={conversation.id} />
      <SummaryCard conversation={conversation} />
      <ChannelCard conversation={conversation} usage={usage} />
    </div>
  )
}
