import { UserCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { ChannelBadge } from '@/channels/channel-badge'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { getConversationSecondaryName } from '../conversation-names'
import type { InboxConversation } from '../inbox-conversation'
import { EditNicknameButton } from '../nickname/edit-nickname-button'
import type { ConversationUsage } from '../transcript'
import { useAssignConversation } from '../use-conversation-changes'
import { PanelCard } from './panel-card'
import { PanelFacts } from './panel-facts'

interface ChannelCardProps {
  conversation: InboxConversation
  usage: ConversationUsage | undefined
}

/** The conversation's channel, nickname and assignee, and how much of the model's context it fills. */
export function ChannelCard({ conversation, usage }: ChannelCardProps) {
  const { t } = useTexts('customer-inbox')
  const { channelType, channelDisplayName, externalChatId, agentName } = conversation
  return (
    <PanelCard title={t('customerPanel.channelTitle')}>
      <PanelFacts
        facts={[
          [t('customerPanel.nickname'), <Nickname key="nickname" conversation={conversation} />],
          [t('customerPanel.channelName'), getConversationSecondaryName(conversation)],
          [t('customerPanel.channel'), <ChannelBadge key="channel" channelType={channelType} />],
          [t('customerPanel.customerChannel'), channelDisplayName || channelType],
          [t('customerPanel.externalId'), externalChatId || '—'],
          [t('customerPanel.agent'), agentName],
        ]}
      />
      <Section>
        <Assignment conversation={conversation} />
      </Section>
      {usage && (
        <Section>
          <PanelFacts
            facts={[
              [t('customerPanel.context'), contextOf(usage)],
              [t('customerPanel.volume'), compact(usage.total_tokens)],
            ]}
          />
        </Section>
      )}
    </PanelCard>
  )
}

function Nickname({ conversation }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  const name = conversation.customName || t('customerPanel.nicknameNotSet')
  return (
    <span className="flex items-center justify-end gap-1">
      <span title={name} className="line-clamp-2">
        {name}
      </span>
      <EditNicknameButton conversation={conversation} />
    </span>
  )
}

function Assignment({ conversation: { id, assigneeUserId, assigneeName } }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  const assign = useAssignConversation(id)
  return (
    <div className="flex items-center gap-3 text-sm">
      <div className="min-w-0 flex-1">
        <p className="text-muted-foreground">{t('customerPanel.assignee')}</p>
        <p className="truncate">{assigneeName || t('customerPanel.unassigned')}</p>
      </div>
      {assigneeUserId ? (
        <Button
          type="button"
          variant="outline"
          size="sm"
          loading={assign.isPending}
          onClick={() => assign.mutate(undefined)}
        >
          {t('customerPanel.unassign')}
        </Button>
      ) : (
        <Button
          type="button"
          variant="outline"
          size="sm"
          loading={assign.isPending}
          onClick={() => assign.mutate(useAuthStore.getState().userId)}
        >
          <UserCheck />
          {t('customerPanel.assignToMe')}
        </Button>
      )}
    </div>
  )
}

function Section({ children }: { children: ReactNode }) {
  return <div className="border-border border-t pt-2.5">{children}</div>
}

function contextOf({ context_tokens = 0, context_window = 0 }: ConversationUsage): string {
  const percent = context_window ? Math.min(100, Math.round((context_tokens / context_window) * 100)) : 0
  return `${compact(context_tokens)} / ${compact(context_window)} (${percent}%)`
}

function compact(count = 0): string {
  // Not a constant: creating the first `NumberFormat` takes 30 ms, which would delay the inbox.
  return new Intl.NumberFormat(undefined, { notation: 'compact', maximumFractionDigits: 1 }).format(count)
}
