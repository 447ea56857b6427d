import { formatNumber } from '@/foundation/format/numbers'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import type { Session } from '../session'

type Figures = Pick<Session, 'contextWindow' | 'estimatedTokens' | 'compactionCount' | 'metadata'>

/** How much of the model's context window the conversation uses. */
export function ContextUsage({ session }: { session: Figures }) {
  const { t, language } = useTexts('chat')
  const localTime = useLocalTime()
  const max = session.contextWindow ?? 0
  if (max <= 0) return null
  const used = session.estimatedTokens ?? 0
  const percent = Math.min(100, Math.round((used / max) * 100))
  const figures = { used: formatNumber(used, language), max: formatNumber(max, language), percent }
  const compactions = session.compactionCount ?? 0
  const lastCompact = localTime(session.metadata?.last_compaction_at) || t('header.never')
  const hint = t('header.contextUsage', { ...figures, compactions, lastCompact, count: compactions })
  return (
    <span
      title={hint}
      className={cn(
        'shrink-0 text-xs tabular-nums max-md:hidden',
        percent >= 90 ? 'text-danger' : percent >= 75 ? 'text-warning' : 'text-muted-foreground',
      )}
    >
      {figures.used}/{figures.max} ({percent}%)
    </span>
  )
}
