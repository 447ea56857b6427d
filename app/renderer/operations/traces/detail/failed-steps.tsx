import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { VirtualList } from '@/foundation/ui/virtual-list'
import type { TraceSpan } from '../trace'
import { durationOf, failureExcerpt } from '../trace-texts'

interface FailedStepsProps {
  spans: TraceSpan[]
  selectedId: string | undefined
  onSelect: (spanId: string) => void
}

/** Lists the failed steps, so that they are easy to find in a deep tree. */
export function FailedSteps({ spans, selectedId, onSelect }: FailedStepsProps) {
  const { t } = useTexts('traces')
  const failed = spans.filter(({ status, error }) => status === 'error' || error)
  if (failed.length === 0) return null
  return (
    <section className="rounded-lg border border-danger-border bg-danger-muted p-2">
      <h3 className="px-1.5 pb-1.5 font-medium text-danger text-sm">
        {t('detail.errorSteps', { count: failed.length })}
      </h3>
      <VirtualList items={failed} getItemKey={({ id }) => id} rowHeight={62} className="max-h-72" rowClassName="pb-1">
        {(span) => (
          <button
            type="button"
            aria-pressed={span.id === selectedId}
            onClick={() => onSelect(span.id)}
            className="flex w-full flex-col gap-0.5 rounded-md border border-transparent bg-surface px-2.5 py-1.5 text-left text-sm hover:border-danger-border aria-pressed:border-danger"
          >
            <span className="flex w-full min-w-0 items-center gap-2">
              <Badge variant="secondary">{span.span_type}</Badge>
              <span className="min-w-0 flex-1 truncate font-medium">
                {span.tool_name || span.name || span.model || span.id.slice(0, 8)}
              </span>
              <span className="text-muted-foreground text-xs tabular-nums">{durationOf(span)}</span>
            </span>
            <span className="wrap-anywhere line-clamp-2 text-muted-foreground text-xs">{failureExcerpt(span)}</span>
          </button>
        )}
      </VirtualList>
    </section>
  )
}
