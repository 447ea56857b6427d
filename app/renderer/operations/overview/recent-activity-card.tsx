import { History } from 'lucide-react'
import { Link } from 'react-router'
import { durationBetween, formatDuration } from '@/foundation/format/durations'
import { formatCount } from '@/foundation/format/numbers'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { ROUTES, tracePath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { Skeleton } from '@/foundation/ui/skeleton'
import { type Status, StatusBadge } from '@/foundation/ui/status-badge'
import type { Trace } from '../traces/trace'
import { Panel } from './panel'

const STATUSES: Record<string, { kind: Status; text: 'resolved' | 'needsHelp' | 'responding' }> = {
  completed: { kind: 'success', text: 'resolved' },
  error: { kind: 'error', text: 'needsHelp' },
  running: { kind: 'info', text: 'responding' },
}

export function RecentActivityCard({ traces, loading }: { traces: Trace[]; loading: boolean }) {
  const { t } = useTexts('overview')
  const { resolve } = useContactResolver(traces.map(({ user_id }) => user_id))
  return (
    <Panel
      title={t('recentActivity.title')}
      link={traces.length > 0 ? { label: t('recentRequests.viewAll'), to: ROUTES.TRACES } : undefined}
    >
      {loading ? (
        <div className="flex flex-col gap-3 p-4">
          {['a', 'b', 'c', 'd'].map((row) => (
            <Skeleton key={row} className="h-9" />
          ))}
        </div>
      ) : traces.length === 0 ? (
        <EmptyState icon={History} title={t('recentActivity.empty')} description={t('recentActivity.emptyHint')} />
      ) : (
        <ul className="divide-y divide-border">
          {traces.map((trace) => {
            const status = STATUSES[trace.status ?? '']
            const tokens = (trace.total_input_tokens ?? 0) + (trace.total_output_tokens ?? 0)
            return (
              <li key={trace.id}>
                <Link
                  to={tracePath(trace.id)}
                  className="flex items-center gap-3 px-4 py-2.5 transition-colors hover:bg-muted"
                >
                  <span className="min-w-0 flex-1">
                    <span className="flex items-center gap-2">
                      <span className="truncate font-medium text-sm">
                        {formatUserLabel(trace.user_id, resolve) || t('recentActivity.customer')}
                      </span>
                      {trace.channel && <Badge variant="outline">{trace.channel}</Badge>}
                    </span>
                    <span className="block truncate text-muted-foreground text-xs">
                      {trace.name || t('recentRequests.unknownName')} ·{' '}
                      <LocalTime date={trace.created_at} form="relative" />
                    </span>
                  </span>
                  <span className="shrink-0 text-muted-foreground text-xs tabular-nums max-sm:hidden">
                    {formatCount(tokens)} tokens (
                    {formatDuration(trace.duration_ms || durationBetween(trace.start_time, trace.end_time))})
                  </span>
                  <StatusBadge
                    status={status?.kind ?? 'default'}
                    label={status ? t(`recentActivity.${status.text}`) : trace.status}
                  />
                </Link>
              </li>
            )
          })}
        </ul>
      )}
    </Panel>
  )
}
