import { Inbox, MessagesSquare } from 'lucide-react'
import { useRef, useState } from 'react'
import { Link, Navigate } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { LoadFailure } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { ConversationList } from '../list/conversation-list'
import { TranscriptSkeleton } from '../pane/conversation-transcript'
import { useChannelRecovery } from '../pane/use-channel-recovery'
import { useMarkUnread } from '../use-conversation-changes'
import { useConversations } from '../use-conversations'
import { InboxToolbar } from './inbox-toolbar'
import { type InboxMode, isFiltered, toListFilter, WHOLE_INBOX } from './inbox-view'
import { OpenConversation } from './open-conversation'
import { isZaloGroupConversation, useOpenConversation } from './use-open-conversation'
import { useReadState } from './use-read-state'
import { useSelection } from './use-selection'

/** The conversation list with the open conversation beside it. Narrow screens show only one of them. */
export function CustomerInboxScreen({ mode }: { mode: InboxMode }) {
  const { t } = useTexts('customer-inbox')
  const [view, setView] = useState(WHOLE_INBOX)
  const filter = toListFilter(view, mode)
  const { query, pagination } = useConversations(filter)
  const { selectedId, listPath, select, selectAgain } = useSelection(mode)
  const list = { rows: query.data?.items ?? [], isLoading: query.isPending }
  const { conversation, records, usage, ...opening } = useOpenConversation(selectedId, list, mode)
  const seen = useReadState(conversation?.id, records)
  const recovery = useChannelRecovery(selectedId)
  const composer = useRef<HTMLTextAreaElement>(null)
  const [isPanelShown, setPanelShown] = useState(true)

  const openId = conversation?.id
  const markUnread = useMarkUnread(openId ?? '')

  function closeAsUnread(id: string) {
    select('')
    markUnread.mutateAsync().then(
      () => seen.forget(id),
      () => selectAgain(id),
    )
  }

  const isPaneShown = conversation || opening.isLoading || opening.failure
  return (
    // In a low or zoomed-in window, the whole screen scrolls instead of the list alone.
    <div className={cn('relative flex h-full flex-col', !isPaneShown && 'max-lg:overflow-y-auto')}>
      <h1 className="sr-only">{t(mode === 'all' ? 'sidebar:nav.customerInbox' : 'sidebar:nav.groupInbox')}</h1>
      {opening.isGone && <Navigate to={listPath} replace />}
      <div className={cn(isPaneShown && 'max-lg:hidden')}>
        <InboxToolbar
          mode={mode}
          view={view}
          onViewChange={setView}
          unreadTotal={query.data?.unreadTotal ?? 0}
          refreshing={query.isFetching}
          onRefresh={() => query.refetch()}
        />
      </div>
      <div className={cn('flex min-h-0 flex-1', !isPaneShown && 'max-lg:flex-none max-lg:tall:flex-1')}>
        <section
          aria-label={t('conversationList')}
          className={cn(
            'flex w-77.5 shrink-0 flex-col border-border border-r bg-surface max-lg:w-full max-lg:border-r-0 xl:w-82.5',
            isPaneShown && 'max-lg:hidden',
          )}
        >
          <ConversationList
            filter={JSON.stringify(filter)}
            query={query}
            pagination={pagination}
            isShown={(one) => mode === 'all' || isZaloGroupConversation(one)}
            isUnread={seen.isUnread}
            selectedId={selectedId}
            onSelect={(id, isClick) => {
              select(id)
              // Focuses the composer only after a mouse click. Otherwise it could take the focus while the user types
              // elsewhere, and on touch screens the keyboard would cover the messages.
              if (isClick && matchMedia('(pointer: fine)').matches) composer.current?.focus({ preventScroll: true })
            }}
            empty={<EmptyList isFiltered={isFiltered(view)} onClear={() => setView(WHOLE_INBOX)} />}
          />
        </section>
        {conversation ? (
          <OpenConversation
            key={conversation.id}
            conversation={conversation}
            usage={usage}
            recovery={recovery}
            composer={composer}
            isPanelShown={isPanelShown}
            onShowPanel={setPanelShown}
            onBack={() => select('')}
            onMarkUnread={() => closeAsUnread(conversation.id)}
            isMarkingUnread={markUnread.isPending}
          />
        ) : (
          <section
            aria-label={t('conversationDetail')}
            className={cn('flex min-w-0 flex-1 flex-col', !isPaneShown && 'max-lg:hidden')}
          >
            {opening.isLoading ? (
              <TranscriptSkeleton />
            ) : opening.failure ? (
              <LoadFailure
                error={opening.failure}
                retryLabel={t('loading.retry')}
                onRetry={opening.retry}
                className="m-auto max-w-md"
              />
            ) : (
              <EmptyState
                icon={MessagesSquare}
                title={t('empty.selectTitle')}
                description={t('empty.selectDescription')}
                className="m-auto"
              />
            )}
          </section>
        )}
      </div>
    </div>
  )
}

function EmptyList({ isFiltered, onClear }: { isFiltered: boolean; onClear: () => void }) {
  const { t } = useTexts('customer-inbox')
  return isFiltered ? (
    <EmptyState
      icon={Inbox}
      title={t('empty.filteredTitle')}
      description={t('empty.filteredDescription')}
      onClear={onClear}
    />
  ) : (
    <EmptyState
      icon={Inbox}
      title={t('empty.title')}
      description={t('empty.description')}
      action={
        <Link to={ROUTES.CHANNELS} className={buttonClasses()}>
          {t('empty.connect')}
        </Link>
      }
    />
  )
}
