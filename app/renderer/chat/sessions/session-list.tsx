import { MessageSquare, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { formatRelativeTime } from '@/foundation/format/dates'
import { useTimedText } from '@/foundation/hooks/use-timed-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { LoadFailure } from '@/foundation/ui/data-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { Skeleton } from '@/foundation/ui/skeleton'
import { VirtualList } from '@/foundation/ui/virtual-list'
import { getSessionTitle, type Session } from './session'

export interface SessionListProps {
  sessions: Session[]
  activeKey: string
  loading: boolean
  /** Why there is no list. */
  error?: unknown
  onRetry?: () => void
  onSelect: (key: string) => void
  onDelete?: (key: string) => void
}

export function SessionList({ sessions, activeKey, onSelect, onDelete, ...state }: SessionListProps) {
  const { t } = useTexts('chat')
  const [pending, setPending] = useState<string>()
  if (sessions.length === 0) return <NoSessions {...state} />
  return (
    <>
      <VirtualList
        items={sessions}
        keyOf={({ key }) => key}
        rowHeight={80}
        className="h-full px-2 pb-3"
        rowClassName="group pb-0.5"
      >
        {(session) => (
          <SessionRow
            session={session}
            isActive={session.key === activeKey}
            onSelect={() => onSelect(session.key)}
            onDelete={onDelete && (() => setPending(session.key))}
          />
        )}
      </VirtualList>
      <ConfirmDialog
        open={pending !== undefined}
        onOpenChange={() => setPending(undefined)}
        title={t('sidebar.deleteChat')}
        description={t('sidebar.deleteDescription')}
        confirmLabel={t('common:delete')}
        variant="destructive"
        onConfirm={() => {
          if (pending) onDelete?.(pending)
          setPending(undefined)
        }}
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
  const age = useTimedText(() => formatRelativeTime(session.updated))
  const tags = [session.agentName, session.teamName].filter((name) => !!name)
  return (
    <>
      <button
        type="button"
        aria-current={isActive ? 'page' : undefined}
        onClick={onSelect}
        className={cn(
          'flex w-full items-start gap-2.5 rounded-md px-2 py-2 text-left transition-colors',
          isActive ? 'bg-hover' : 'hover:bg-muted',
        )}
      >
        <MessageSquare
          aria-hidden
          strokeWidth={1.75}
          className={cn('mt-0.5 size-4 shrink-0', isActive ? 'text-brand' : 'text-muted-foreground')}
        />
        <span className="flex min-w-0 flex-1 flex-col gap-0.5">
          <span
            title={title}
            className={cn('truncate text-sm', isActive && 'font-medium', onDelete && 'pointer-coarse:pr-8')}
          >
            {title}
          </span>
          <span className="truncate text-muted-foreground text-xs tabular-nums">
            {t('sidebar.messageCount', { count: session.messageCount })} · {age}
          </span>
          {tags.length > 0 && (
            <span className="mt-0.5 flex gap-1">
              {tags.map((name) => (
                <Badge key={name} variant="outline" title={name} className="min-w-0 shrink bg-surface font-normal">
                  <span className="truncate">{name}</span>
                </Badge>
              ))}
            </span>
          )}
        </span>
      </button>
      {onDelete && (
        <IconButton
          size="icon-xs"
          label={t('sidebar.deleteChat')}
          aria-label={`${t('sidebar.deleteChat')}: ${title}`}
          onClick={onDelete}
          className="absolute top-1.5 right-1.5 bg-hover text-muted-foreground opacity-0 hover:text-danger focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:bg-transparent pointer-coarse:opacity-100"
        >
          <Trash2 />
        </IconButton>
      )}
    </>
  )
}

function NoSessions({ loading, error, onRetry }: Pick<SessionListProps, 'loading' | 'error' | 'onRetry'>) {
  const { t } = useTexts('chat')
  if (loading) {
    return (
      <div role="status" className="flex appear-late flex-col gap-2 px-2">
        <span className="sr-only">{t('common:loading')}</span>
        <Skeleton className="h-14" />
        <Skeleton className="h-14" />
        <Skeleton className="h-14" />
      </div>
    )
  }
  if (error && onRetry) return <LoadFailure error={error} onRetry={onRetry} className="mx-2" />
  return <p className="px-4 py-8 text-balance text-center text-muted-foreground text-sm">{t('sidebar.empty')}</p>
}
