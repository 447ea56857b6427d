import { ScrollText } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { formatDuration } from '@/foundation/format/durations'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { Spinner } from '@/foundation/ui/spinner'
import {
  HEARTBEAT_LOG_PAGE_SIZE,
  type HeartbeatLogEntry,
  type HeartbeatLogPage,
  useHeartbeatLogs,
} from './use-heartbeat'

interface HeartbeatLogsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  agentId: string
}

/** An agent's past runs, newest first. */
export function HeartbeatLogsDialog({ open, onOpenChange, agentId }: HeartbeatLogsDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="h-[40rem] sm:max-w-2xl">
        <LogPages agentId={agentId} />
      </DialogContent>
    </Dialog>
  )
}

function LogPages({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const { page, error, isLoading, load, reload } = useLogPages(agentId)
  const { offset, total } = page ?? { offset: 0, total: 0 }
  return (
    <>
      <DialogHeader className="flex-row items-center gap-2">
        <DialogTitle>{t('heartbeat.logsTitle')}</DialogTitle>
        <RefreshButton refreshing={isLoading} variant="ghost" size="icon-xs" className="-my-1" onClick={reload} />
      </DialogHeader>
      <DataState
        query={{ data: page, error, refetch: reload, fetchStatus: isLoading ? 'fetching' : 'idle' }}
        skeleton={<Spinner className="m-auto size-5" />}
        isEmpty={({ logs }) => logs.length === 0}
        empty={<EmptyState icon={ScrollText} title={t('heartbeat.noLogs')} className="m-auto" />}
      >
        {({ logs }) => (
          <ol className="flex flex-col gap-2">
            {logs.map((entry) => (
              <LogEntry key={entry.id} entry={entry} />
            ))}
          </ol>
        )}
      </DataState>
      <DialogFooter>
        <Pagination
          className="w-full"
          page={offset / HEARTBEAT_LOG_PAGE_SIZE + 1}
          pageSize={HEARTBEAT_LOG_PAGE_SIZE}
          total={total}
          totalPages={Math.ceil(total / HEARTBEAT_LOG_PAGE_SIZE)}
          range={t('heartbeat.range', {
            from: offset + 1,
            to: Math.min(offset + HEARTBEAT_LOG_PAGE_SIZE, total),
            total,
          })}
          disabled={isLoading}
          onPageChange={(next) => load((next - 1) * HEARTBEAT_LOG_PAGE_SIZE)}
        />
      </DialogFooter>
    </>
  )
}

/** Loads the runs page by page. If a page can't be loaded, the previous one stays. */
function useLogPages(agentId: string) {
  const fetchLogs = useHeartbeatLogs(agentId)
  const [page, setPage] = useState<HeartbeatLogPage & { offset: number }>()
  const logsQuery = useLazyQuery({
    queryFn: async (offset: number) => setPage({ ...(await fetchLogs(HEARTBEAT_LOG_PAGE_SIZE, offset)), offset }),
    errorToast: false,
  })
  const { fetch: load, request, error, isFetching } = logsQuery
  const reload = () => load((error ? request?.for : page?.offset) ?? 0)
  const start = useEffectEvent(reload)
  const connected = useAuthStore((state) => state.connected)
  useEffect(() => {
    if (connected) void start()
  }, [connected])
  return { page, error, isLoading: isFetching, load, reload }
}

function LogEntry({ entry }: { entry: HeartbeatLogEntry }) {
  const { inputTokens, outputTokens, durationMs, summary, skipReason, error } = entry
  return (
    <li className="flex flex-col gap-1.5 rounded-lg border border-border bg-surface px-3 py-2.5 text-sm">
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1 text-muted-foreground tabular-nums">
        <LocalTime date={entry.ranAt} form="relative" hint="dateTime" />
        <span className="flex items-center gap-3">
          {(inputTokens !== undefined || outputTokens !== undefined) && (
            <span>
              {inputTokens ?? 0}↓ {outputTokens ?? 0}↑
            </span>
          )}
          {durationMs !== undefined && <span>{formatDuration(durationMs)}</span>}
          <Badge variant={STATUS_VARIANTS[entry.status] ?? 'outline'}>{entry.status}</Badge>
        </span>
      </div>
      {summary && <p className="wrap-anywhere line-clamp-2">{summary}</p>}
      {skipReason && <p className="wrap-anywhere text-muted-foreground italic">{skipReason}</p>}
      {error && <p className="wrap-anywhere text-danger">{error}</p>}
    </li>
  )
}

const STATUS_VARIANTS: Record<string, BadgeVariant> = {
  ok: 'success',
  error: 'destructive',
  suppressed: 'secondary',
}
