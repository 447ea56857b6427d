import type { ReactNode } from 'react'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Count } from '@/foundation/ui/count'
import { LocalTime } from '@/foundation/ui/local-time'
import type { Trace } from '../trace'
import { TraceStatusBadge } from '../trace-status'
import { durationOf } from '../trace-texts'

export function TraceSummary({ trace, onNavigate }: { trace: Trace; onNavigate: (traceId: string) => void }) {
  const { t } = useTexts('traces')
  const cached = trace.metadata?.total_cache_read_tokens ?? 0
  const { parent_trace_id: parentId, llm_call_count: calls = 0, tool_call_count: tools = 0 } = trace
  return (
    <dl className="grid gap-x-6 gap-y-1.5 text-sm sm:grid-cols-2">
      <Line label={t('detail.name')}>{trace.name || t('unnamed')}</Line>
      <Line label={t('detail.status')}>
        <TraceStatusBadge status={trace.status} />
      </Line>
      <Line label={t('detail.duration')}>{durationOf(trace)}</Line>
      <Line label={t('detail.channel')}>{trace.channel || '—'}</Line>
      <Line label={t('detail.tokens')}>
        {formatCount(trace.total_input_tokens)} {t('detail.in')} / {formatCount(trace.total_output_tokens)}{' '}
        {t('detail.out')}
        {cached > 0 && (
          <span className="text-muted-foreground">
            {' '}
            ({formatCount(cached)} {t('cached')})
          </span>
        )}
      </Line>
      <Line label={t('detail.steps')}>
        <Count value={trace.span_count} />{' '}
        <span className="text-muted-foreground">
          ({calls} {t('detail.aiCalls')}, {tools} {t('detail.tools')})
        </span>
      </Line>
      <Line label={t('detail.started')}>
        <LocalTime date={trace.start_time} form="dateTime" />
      </Line>
      <Line label={t('detail.created')}>
        <LocalTime date={trace.created_at} form="dateTime" />
      </Line>
      {parentId && (
        <Line label={t('detail.delegatedFrom')}>
          <button
            type="button"
            className="font-mono text-brand underline-offset-4 hover:underline"
            onClick={() => onNavigate(parentId)}
          >
            {parentId.slice(0, 8)}...
          </button>
        </Line>
      )}
    </dl>
  )
}

function Line({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex min-w-0 items-baseline gap-2">
      <dt className="w-24 shrink-0 text-muted-foreground">{label}</dt>
      <dd className="wrap-anywhere min-w-0 tabular-nums">{children}</dd>
    </div>
  )
}
