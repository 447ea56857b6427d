import { Bot, CircleAlert, CircleCheck, Clock, TriangleAlert, Wrench } from 'lucide-react'
import { useAgentLabel } from '@/agents/use-agent-label'
import { formatDuration } from '@/foundation/format/durations'
import type { ResolveContact } from '@/foundation/people/contact'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { Pagination } from '@/foundation/ui/pagination'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { StatCard } from '@/foundation/ui/stat-card'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { TraceError } from '../trace'
import { failureExcerpt } from '../trace-texts'
import type { useTraceErrors } from '../use-traces'
import { summarizeTraceErrors } from './summarize-trace-errors'

interface TraceErrorsTabProps extends ReturnType<typeof useTraceErrors> {
  /** Clears the filters. False if none is set. */
  onClear: false | (() => void)
  resolve: ResolveContact
  onOpen: (traceId: string) => void
}

export function TraceErrorsTab({ query, pagination, onClear, resolve, onOpen }: TraceErrorsTabProps) {
  const { t } = useTexts('traces')
  return (
    <div className="flex flex-col gap-3">
      {query.data && <ErrorSummary errors={query.data.items} total={query.data.total} />}
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={CircleCheck}
            title={t('errors.empty.title')}
            description={t('errors.empty.description')}
            onClear={onClear}
          />
        }
      >
        {({ items }) => <TraceErrorsTable errors={items} resolve={resolve} onOpen={onOpen} />}
      </DataState>
      <Pagination {...pagination} />
    </div>
  )
}

function ErrorSummary({ errors, total }: { errors: TraceError[]; total: number }) {
  const { t } = useTexts('traces')
  const { topTool, topToolCount, latestAt } = summarizeTraceErrors(errors)
  return (
    <div className="grid grid-cols-2 gap-3 sm:grid-cols-3 max-sm:*:last:col-span-2">
      <StatCard
        icon={CircleAlert}
        label={t('errors.total')}
        value={total}
        sub={t('errors.onPage', { count: errors.length })}
      />
      <StatCard
        icon={Wrench}
        label={t('errors.topTool')}
        value={topTool || t('errors.none')}
        sub={topToolCount > 0 ? t('errors.times', { count: topToolCount }) : t('errors.noToolFailures')}
      />
      <StatCard
        icon={Clock}
        label={t('errors.latest')}
        value={<LocalTime date={latestAt} form="dateTime" none="—" />}
        sub={t(latestAt ? 'errors.basedOnPage' : 'errors.none')}
      />
    </div>
  )
}

interface TraceErrorsTableProps {
  errors: TraceError[]
  resolve: ResolveContact
  onOpen: (traceId: string) => void
}

const COLUMNS = ['context', 'message', 'who', 'time', 'actions'] as const

function TraceErrorsTable({ errors, resolve, onOpen }: TraceErrorsTableProps) {
  const { t } = useTexts('traces')
  const agentLabel = useAgentLabel()
  return (
    <Table>
      <TableHeader>
        <TableRow>
          {COLUMNS.map((column) => (
            <TableHead key={column} actions={column === 'actions'}>
              {t(`errors.columns.${column}`)}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {errors.map((error) => {
          const user = formatUserLabel(error.user_id, resolve)
          return (
            <TableRow key={`${error.level} ${error.id}`} onClick={() => onOpen(error.trace_id)}>
              <TableCell main className="align-top not-stacked:min-w-44">
                <ErrorContext error={error} />
              </TableCell>
              <TableCell className="align-top not-stacked:w-1/2">
                <p className="wrap-anywhere line-clamp-3">{failureExcerpt(error) || t('errors.noMessage')}</p>
              </TableCell>
              <TableCell className="align-top">
                {agentLabel(error.agent_id) || t('unnamed')}
                {user && <span className="block text-muted-foreground text-xs">{user}</span>}
                {error.channel && <span className="block text-muted-foreground text-xs">{error.channel}</span>}
              </TableCell>
              <TableCell className="whitespace-nowrap align-top tabular-nums">
                <LocalTime date={error.created_at} form="dateTime" />
                <span className="block text-muted-foreground text-xs">{formatDuration(error.duration_ms)}</span>
              </TableCell>
              <TableActions className="align-top">
                <Button
                  type="button"
                  variant="ghost"
                  size="xs"
                  onClick={(event) => {
                    event.stopPropagation()
                    onOpen(error.trace_id)
                  }}
                >
                  {t('errors.view')}
                </Button>
              </TableActions>
            </TableRow>
          )
        })}
      </TableBody>
    </Table>
  )
}

function ErrorContext({ error }: { error: TraceError }) {
  const { id, level, span_type, span_id, tool_name, name, provider, model, trace_id } = error
  const [kind, Icon] =
    span_type === 'tool_call'
      ? [span_type, Wrench]
      : span_type === 'llm_call'
        ? [span_type, Bot]
        : [level, TriangleAlert]
  const modelName = model && provider ? `${provider}/${model}` : model
  const title = tool_name || name || modelName || (level === 'trace' ? trace_id : id).slice(0, 8)
  return (
    <>
      <span className="wrap-anywhere block font-medium">{title}</span>
      <span className="mt-1 flex flex-wrap items-center gap-1">
        <Badge variant="secondary">
          <Icon aria-hidden />
          {kind}
        </Badge>
        {tool_name && <Badge variant="outline">{tool_name}</Badge>}
        {level === 'trace' && <Badge variant="destructive">trace</Badge>}
        {span_id && <code className="text-muted-foreground text-xs">{span_id.slice(0, 8)}…</code>}
      </span>
    </>
  )
}
