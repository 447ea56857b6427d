import { RefreshCw } from 'lucide-react'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { contextPercent } from '../session-texts'

interface ContextUsageBarProps {
  estimatedTokens: number
  contextWindow: number
  compactionCount: number
}

/** Shows how full the agent's context is. */
export function ContextUsageBar({ estimatedTokens, contextWindow, compactionCount }: ContextUsageBarProps) {
  const { t } = useTexts('sessions')
  if (contextWindow <= 0) return '—'
  const percent = contextPercent(estimatedTokens, contextWindow)
  const used = formatCount(estimatedTokens)
  const window = formatCount(contextWindow)
  return (
    <div className="w-28 max-w-full lg:w-36">
      <div
        title={t('context.usage', { used, window, percent })}
        className="h-1.5 overflow-hidden rounded-full bg-hover"
      >
        <div
          className={cn(
            'h-full rounded-full',
            percent >= 85 ? 'bg-danger' : percent >= 60 ? 'bg-warning' : 'bg-success',
          )}
          style={{ width: `${percent}%` }}
        />
      </div>
      <span className="mt-1 flex items-center gap-1 whitespace-nowrap text-muted-foreground text-xs tabular-nums">
        {used} / {window}
        {compactionCount > 0 && (
          <span title={t('context.compacted', { count: compactionCount })} className="flex items-center gap-1">
            · <RefreshCw aria-hidden className="size-3" />
            {compactionCount}
          </span>
        )}
      </span>
    </div>
  )
}
