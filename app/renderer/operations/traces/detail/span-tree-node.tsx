import { ChevronRight } from 'lucide-react'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { LocalTime } from '@/foundation/ui/local-time'
import type { TraceSpan } from '../trace'
import { TraceStatusBadge } from '../trace-status'
import { durationOf } from '../trace-texts'
import { SpanDetail } from './span-detail'
import type { SpanRow } from './span-tree'

interface SpanTreeNodeProps extends SpanRow {
  isSelected: boolean
  isOpen: boolean
  onExpand: (spanId: string, isExpanded: boolean) => void
  onOpen: (spanId: string, isOpen: boolean) => void
}

/** One step. The arrow expands its child steps, and a click on the rest of the row opens its details. */
export function SpanTreeNode(props: SpanTreeNodeProps) {
  const { node, depth, isExpanded, isSelected, isOpen, onExpand, onOpen } = props
  const { t } = useTexts('traces')
  const { span, children } = node
  return (
    <div className={cn(isSelected && 'bg-danger-muted')}>
      <div className="flex items-center" style={{ paddingLeft: depth * 16 }}>
        {children.length > 0 ? (
          <button
            type="button"
            aria-expanded={isExpanded}
            aria-label={t(isExpanded ? 'span.collapse' : 'span.expand')}
            onClick={() => onExpand(span.id, !isExpanded)}
            className="flex size-7 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-9"
          >
            <ChevronRight aria-hidden className={cn('size-4 transition-transform', isExpanded && 'rotate-90')} />
          </button>
        ) : (
          <span className="size-7 shrink-0 pointer-coarse:size-9" />
        )}
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => onOpen(span.id, !isOpen)}
          className="flex min-h-9 min-w-0 flex-1 items-center gap-2 rounded-sm px-1.5 text-left text-sm hover:bg-hover pointer-coarse:min-h-11"
        >
          <Badge variant="secondary" className="max-sm:hidden">
            {span.span_type}
          </Badge>
          <span className="min-w-0 truncate font-medium">{span.name || span.tool_name || t('span.span')}</span>
          <Tokens span={span} />
          {isSelected && <Badge variant="destructive">{t('span.selectedError')}</Badge>}
          <span className="ml-auto flex shrink-0 items-center gap-2 text-muted-foreground text-xs tabular-nums">
            {span.created_at && (
              <span className="max-lg:hidden">
                <LocalTime date={span.created_at} form="dateTime" />
              </span>
            )}
            {durationOf(span)}
            <TraceStatusBadge status={span.status} />
          </span>
        </button>
      </div>
      {isOpen && (
        <div className="pb-3" style={{ paddingLeft: depth * 16 + 34 }}>
          <SpanDetail span={span} />
        </div>
      )}
    </div>
  )
}

function Tokens({ span: { input_tokens = 0, output_tokens = 0, metadata } }: { span: TraceSpan }) {
  const { t } = useTexts('traces')
  if (!input_tokens && !output_tokens) return null
  const { cache_read_tokens: cached = 0, thinking_tokens: thinking = 0 } = metadata ?? {}
  return (
    <span className="min-w-0 truncate text-muted-foreground text-xs tabular-nums max-sm:hidden">
      {formatCount(input_tokens)}/{formatCount(output_tokens)}
      {cached > 0 && ` (${formatCount(cached)} ${t('cached')})`}
      {thinking > 0 && ` (${formatCount(thinking)} ${t('span.thinking')})`}
    </span>
  )
}
