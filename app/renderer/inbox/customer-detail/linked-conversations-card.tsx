import type { UseQueryResult } from '@tanstack/react-query'
import { MessagesSquare } from 'lucide-react'
import { inboxPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FactsCard } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { buildMessagePreview } from '../conversations/message-texts'
import { ShortChannelBadge } from './contacts-cards'
import type { CustomerLinkedConversation } from './use-customer'

/** The customer's conversations, with links to the inbox. */
export function LinkedConversationsCard({ query }: { query: UseQueryResult<CustomerLinkedConversation[]> }) {
  const { t } = useTexts('customers')
  return (
    <FactsCard title={t('sections.conversations') + (query.data ? ` (${query.data.length})` : '')}>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={4} />}
        isEmpty={(conversations) => conversations.length === 0}
        empty={
          <EmptyState
            icon={MessagesSquare}
            title={t('empty.conversationsTitle')}
            description={t('empty.conversationsDescription')}
            className="py-6"
          />
        }
      >
        {(conversations) => (
          <RowList>
            {conversations.map((conversation) => (
              <ConversationRow key={conversation.id} conversation={conversation} />
            ))}
          </RowList>
        )}
      </DataState>
    </FactsCard>
  )
}

function ConversationRow({ conversation }: { conversation: CustomerLinkedConversation }) {
  const { t } = useTexts('customers')
  const inbox = useTexts('customer-inbox')
  const { id, channelType = '', lastMessagePreview = '', handlingMode, lastSeenAt } = conversation
  const nickname = conversation.customName?.trim()
  const name = conversation.displayName?.trim()
  const title = nickname || name || conversation.externalChatId || id
  return (
    <ListRow
      to={inboxPath(id)}
      icon={<ShortChannelBadge channelType={channelType} />}
      title={nickname && name && nickname !== name ? `${title} (${name})` : title}
      details={
        <span className="line-clamp-2">{buildMessagePreview(lastMessagePreview, inbox.t) || t('empty.noPreview')}</span>
      }
      status={`${t('handlingMode.label')} ${t(handlingMode === 'ai' ? 'handlingMode.ai' : 'handlingMode.human')}`}
      facts={lastSeenAt && <LocalTime date={lastSeenAt} form="words" />}
    />
  )
}
