import type { UseQueryResult } from '@tanstack/react-query'
import { Inbox } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useAnnounced } from '@/foundation/ui/use-announced'
import type { InboxConversation } from '../inbox-conversation'
import type { ConversationList as LoadedList } from '../use-conversations'
import { usePreloadTranscript } from '../use-transcript'
import { InboxConversationRow } from './inbox-conversation-row'

interface ConversationListProps {
  /** The serialized filter. The list scrolls to its top when it changes. */
  filter: string
  query: UseQueryResult<LoadedList>
  pagination: {
    page: number
    pageSize: number
    total: number
    totalPages: number
    onPageChange: (page: number) => void
  }
  isShown: (conversation: InboxConversation) => boolean
  isUnread: (conversation: InboxConversation) => boolean
  selectedId: string
  /** `isClick` is false when the keyboard was used. */
  onSelect: (id: string, isClick: boolean) => void
  empty: ReactNode
}

export function ConversationList({ filter, query, pagination, empty, ...rows }: ConversationListProps) {
  const { t } = useTexts('customer-inbox')
  const scroller = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: scroll to the top when the page or the filter changes
  useLayoutEffect(() => {
    scroller.current?.scrollTo(0, 0)
  }, [filter, pagination.page])
  const isFound = query.data && !query.isPlaceholderData
  // `EmptyState` announces an empty result itself.
  useAnnounced(isFound ? (pagination.total > 0 ? t('found', { count: pagination.total }) : '') : undefined, filter)

  function showPage(page: number) {
    pagination.onPageChange(page)
    // In a low browser window the page scrolls instead of the list.
    scroller.current?.scrollIntoView()
  }

  return (
    <>
      <div className="flex h-11 shrink-0 items-center gap-2 border-border border-b px-4">
        <Inbox aria-hidden className="size-4 text-muted-foreground" />
        <h2 className="font-semibold text-sm">{t('conversationList')}</h2>
        {query.data && (
          <Badge variant="secondary" className="rounded-full">
            <Count value={pagination.total} />
          </Badge>
        )}
      </div>
      <div ref={scroller} className="flex min-h-0 flex-1 flex-col overflow-y-auto p-1.5">
        <DataState
          query={query}
          retryLabel={t('loading.retry')}
          skeleton={<ConversationListSkeleton />}
          isEmpty={({ items }) => !items.some(rows.isShown)}
          empty={empty}
        >
          {({ items }) => <Rows key={pagination.page} {...rows} conversations={items.filter(rows.isShown)} />}
        </DataState>
      </div>
      {pagination.total > pagination.pageSize && <Pager {...pagination} onPageChange={showPage} />}
    </>
  )
}

interface RowsProps extends Pick<ConversationListProps, 'isUnread' | 'selectedId' | 'onSelect'> {
  conversations: InboxConversation[]
}

function Rows({ conversations, isUnread, selectedId, onSelect }: RowsProps) {
  const preload = usePreloadTranscript()
  const list = useRef<HTMLUListElement>(null)
  useReturnToRow(list, conversations, selectedId)
  const tabStop = conversations.some(({ id }) => id === selectedId) ? selectedId : conversations[0]?.id

  /** The arrow keys move between the rows, so that the list takes only one Tab stop. */
  function moveFocus(event: KeyboardEvent) {
    const rows = [...(list.current?.querySelectorAll('button') ?? [])]
    const current = rows.indexOf(document.activeElement as HTMLButtonElement)
    const next = { ArrowDown: current + 1, ArrowUp: current - 1, Home: 0, End: rows.length - 1 }[event.key]
    if (next === undefined || current < 0) return
    event.preventDefault()
    rows[next]?.focus()
  }

  return (
    <ul ref={list} onKeyDown={moveFocus} className="flex flex-col gap-0.5">
      {conversations.map((conversation) => (
        <li key={conversation.id}>
          <InboxConversationRow
            conversation={conversation}
            unread={isUnread(conversation)}
            selected={conversation.id === selectedId}
            isTabStop={conversation.id === tabStop}
            onSelect={(isClick) => onSelect(conversation.id, isClick)}
            onPointerDown={() => preload(conversation.id)}
          />
        </li>
      ))}
    </ul>
  )
}

/** Moves the focus to the row of a conversation after it was closed. */
function useReturnToRow(list: RefObject<HTMLElement | null>, conversations: InboxConversation[], selectedId: string) {
  const lastId = useRef(selectedId)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only runs when the selection changes
  useLayoutEffect(() => {
    const index = selectedId ? -1 : conversations.findIndex(({ id }) => id === lastId.current)
    lastId.current = selectedId
    if (document.activeElement === document.body) list.current?.querySelectorAll('button')[index]?.focus()
  }, [selectedId])
}

function Pager({ page, pageSize, total, totalPages, onPageChange }: ConversationListProps['pagination']) {
  const { t, language } = useTexts('customer-inbox')
  const format = (count: number) => formatNumber(count, language)
  return (
    <div className="flex shrink-0 items-center justify-between gap-2 border-border border-t px-3 py-1.5">
      <Button type="button" variant="ghost" size="sm" disabled={page <= 1} onClick={() => onPageChange(page - 1)}>
        {t('pagination.previous')}
      </Button>
      <span aria-live="polite" className="text-muted-foreground text-xs tabular-nums">
        {[(page - 1) * pageSize + 1, Math.min(page * pageSize, total)].map(format).join('-')} / {format(total)}
      </span>
      <Button
        type="button"
        variant="ghost"
        size="sm"
        disabled={page >= totalPages}
        onClick={() => onPageChange(page + 1)}
      >
        {t('pagination.next')}
      </Button>
    </div>
  )
}

function ConversationListSkeleton() {
  return (
    <div aria-hidden className="flex flex-col gap-4 px-2.5 py-3">
      {[1, 2, 3, 4, 5].map((row) => (
        <div key={row} className="flex gap-3">
          <Skeleton className="size-9 shrink-0 rounded-full" />
          <div className="flex flex-1 flex-col gap-2">
            <Skeleton className="h-3 w-1/2" />
            <Skeleton className="h-3 w-1/3" />
            <Skeleton className="h-3" />
          </div>
        </div>
      ))}
    </div>
  )
}
