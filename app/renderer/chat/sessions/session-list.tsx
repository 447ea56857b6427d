import { Trash2 } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow } from '@/foundation/ui/row-list'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { VirtualList } from '@/foundation/ui/virtual-list'
import { getSessionTitle, type Session } from '../session'
import type { useChatSessions } from './use-chat-sessions'

export interface SessionListProps {
  query: ReturnType<typeof useChatSessions>['query']
  activeKey: string
  onSelect: (key: string) => void
  /** The confirmation dialog stays open if this rejects. */
  onDelete?: (key: string) => Promise<void>
}

export function SessionList({ query, activeKey, onSelect, onDelete }: SessionListProps) {
  const { t } = useTexts('chat')
  const deletion = useDialog<Session>()
  return (
    <>
      <DataState
        query={query}
        skeleton={[1, 2, 3].map((index) => <Skeleton key={index} className="mx-3 mb-2 h-16 shrink-0" />)}
        isEmpty={(sessions) => sessions.length === 0}
        empty={<p className="px-4 py-8 text-balance text-center text-muted-foreground text-sm">{t('sidebar.empty')}</p>}
      >
        {(sessions) => (
          <VirtualList
            items={sessions}
            getItemKey={({ key }) => key}
            rowHeight={73}
            className="@container/rows min-h-0 flex-1 border-border border-t"
            rowClassName="border-border border-b"
          >
            {(session) => (
              <SessionRow
                session={session}
                isActive={session.key === activeKey}
                onSelect={() => onSelect(session.key)}
                onDelete={onDelete && (() => deletion.open(session))}
              />
            )}
          </VirtualList>
        )}
      </DataState>
      <ConfirmDialog
        {...deletion.dialog}
        title={t('sidebar.deleteChat')}
        description={t('sidebar.deleteDescription')}
        confirmLabel={t('common:delete')}
        variant="destructive"
        onConfirm={() => deletion.subject && onDelete?.(deletion.subject.key)}
      />
    </>
  )
}

interface SessionRowProps {
  session: Session
  isActive: boolean
  onSelect: () => void
  onDelete?: () => void
}

function SessionRow({ session, isActive, onSelect, onDelete }: SessionRowProps) {
  const { t } = useTexts('chat')
  const title = getSessionTitle(session)
  const assistants = [session.agentName, session.teamName].filter((name) => !!name)
  return (
    <ListRow
      as="div"
      className="group"
      title={
        <span title={title} className="line-clamp-1 break-all">
          {title}
        </span>
      }
      openLabel={[title, ...assistants].join(', ')}
      selected={isActive}
      onOpen={onSelect}
      details={
        <>
          {assistants.length > 0 && <span className="basis-full truncate">{assistants.join(' · ')}</span>}
          <span className="tabular-nums">
            {t('sidebar.messageCount', { count: session.messageCount })} ·{' '}
            <LocalTime date={session.updated} form="relative" />
          </span>
        </>
      }
      actions={
        onDelete && (
          <IconButton
            label={t('sidebar.deleteChat')}
            aria-label={`${t('sidebar.deleteChat')}: ${title}`}
            onClick={onDelete}
            className="opacity-0 focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100"
          >
            <Trash2 />
          </IconButton>
        )
      }
    />
  )
}
