import {
  Bot,
  CalendarClock,
  CircleUser,
  GitFork,
  Globe,
  type LucideIcon,
  Route,
  Square,
  UsersRound,
} from 'lucide-react'
import { useAgentLabel } from '@/agents/use-agent-label'
import { formatCount } from '@/foundation/format/numbers'
import type { ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { LocalTime } from '@/foundation/ui/local-time'
import { Pagination } from '@/foundation/ui/pagination'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { Trace } from '../trace'
import { classifyTraceSource, type TraceSource } from '../trace-source'
import { TraceStatusIcon } from '../trace-status'
import { durationOf, replaceMediaTags } from '../trace-texts'
import type { useTraces } from '../use-traces'

interface TraceListTabProps extends ReturnType<typeof useTraces> {
  /** Clears the filters. False if none is set. */
  onClear: false | (() => void)
  resolve: ResolveContact
  onOpen: (traceId: string) => void
  onStop: (trace: Trace) => Promise<void>
}

export function TraceListTab({ query, pagination, onClear, resolve, onOpen, onStop }: TraceListTabProps) {
  const { t } = useTexts('traces')
  const agentLabel = useAgentLabel()
  return (
    <div className="flex flex-col gap-3">
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={Route}
            title={t('empty.title')}
            description={t(onClear ? 'common:noMatch' : 'empty.description')}
            onClear={onClear}
          />
        }
      >
        {({ items }) => (
          <Table>
            <TableHeader>
              <TableRow>
                <TableHead>{t('columns.name')}</TableHead>
                <TableHead>
                  {/* The icons need no visible heading, except where each row is a block. */}
                  <span className="not-stacked:sr-only">{t('columns.status')}</span>
                </TableHead>
                <TableHead>{t('columns.tokens')}</TableHead>
                <TableHead className="text-right">{t('columns.steps')}</TableHead>
                <TableHead>{t('columns.time')}</TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {items.map((trace) => (
                <TraceRow
                  key={trace.id}
                  trace={trace}
                  title={agentLabel(trace.agent_id) || trace.name || t('unnamed')}
                  user={formatUserLabel(trace.user_id, resolve)}
                  onOpen={() => onOpen(trace.id)}
                  onStop={() => onStop(trace)}
                />
              ))}
            </TableBody>
          </Table>
        )}
      </DataState>
      <Pagination {...pagination} />
    </div>
  )
}

interface TraceRowProps {
  trace: Trace
  title: string
  user: string
  onOpen: () => void
  onStop: () => Promise<void>
}

function TraceRow({ trace, title, user, onOpen, onStop }: TraceRowProps) {
  const { t } = useTexts('traces')
  const cached = trace.metadata?.total_cache_read_tokens ?? 0
  return (
    <TableRow onClick={onOpen}>
      <TableCell main className="w-full not-stacked:max-w-0">
        <div className="flex min-w-0 items-center gap-1.5">
          {trace.parent_trace_id && (
            <span title={t('delegated')} className="flex text-muted-foreground">
              <GitFork aria-hidden className="size-3.5" />
              <span className="sr-only">{t('delegated')}</span>
            </span>
          )}
          {/* The row handles the click. The button makes it accessible by keyboard. */}
          <button type="button" className="truncate font-medium">
            {title}
          </button>
          {user && <span className="min-w-0 truncate text-muted-foreground">· {user}</span>}
        </div>
        <div className="mt-1 flex min-w-0 items-center gap-1.5 text-muted-foreground text-xs stacked:flex-wrap">
          <SourceBadge source={classifyTraceSource(trace.session_key)} />
          {trace.channel && <Badge variant="outline">{trace.channel}</Badge>}
          {trace.input_preview && (
            <span className="min-w-0 truncate stacked:basis-full">{replaceMediaTags(trace.input_preview)}</span>
          )}
        </div>
      </TableCell>
      <TableCell>
        <div className="flex items-center gap-1">
          <TraceStatusIcon status={trace.status} />
          {trace.status === 'running' && (
            <IconButton
              size="icon-xs"
              label={t('stopRun.action')}
              className="[--ghost:var(--danger)]"
              onClick={(event) => {
                event.stopPropagation()
                return onStop()
              }}
            >
              <Square className="fill-current" />
            </IconButton>
          )}
        </div>
      </TableCell>
      <TableCell className="whitespace-nowrap tabular-nums">
        {formatCount(trace.total_input_tokens)} / {formatCount(trace.total_output_tokens)}
        {cached > 0 && (
          <span className="block text-muted-foreground text-xs">
            {formatCount(cached)} {t('cached')}
          </span>
        )}
      </TableCell>
      <TableCell className="text-right tabular-nums">
        <Count value={trace.span_count} />
      </TableCell>
      <TableCell className="whitespace-nowrap tabular-nums">
        <LocalTime date={trace.start_time} form="dateTime" />
        <span className="block text-muted-foreground text-xs">{durationOf(trace)}</span>
      </TableCell>
    </TableRow>
  )
}

const SOURCE_ICONS: Record<TraceSource['type'], LucideIcon> = {
  direct: CircleUser,
  group: UsersRound,
  cron: CalendarClock,
  ws: Globe,
  unknown: Bot,
}

function SourceBadge({ source: { type, topic } }: { source: TraceSource }) {
  const { t } = useTexts('traces')
  const Icon = SOURCE_ICONS[type]
  return (
    <Badge variant="secondary">
      <Icon aria-hidden />
      {t(`sources.${type}`)}
      {topic && ` #${topic}`}
    </Badge>
  )
}
