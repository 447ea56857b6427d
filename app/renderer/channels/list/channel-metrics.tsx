import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { TONE_DOT_CLASSES, type Tone } from '@/foundation/ui/tone'
import { countChannels, type ListedChannel } from './channel-overview'

/** How the channels are doing, in four figures. */
export function ChannelMetrics({ channels, total }: { channels: ListedChannel[]; total: number }) {
  const { t } = useTexts('channels')
  const { healthy, attention, agents } = countChannels(channels)
  return (
    <dl className="grid grid-cols-2 overflow-hidden rounded-lg border border-border bg-surface sm:grid-cols-4">
      <Metric label={t('metrics.total')} sub={t('metrics.totalSub')} value={total || channels.length} />
      <Metric label={t('metrics.healthy')} sub={t('metrics.healthySub')} value={healthy} tone="success" />
      <Metric
        label={t('metrics.attention')}
        sub={t('metrics.attentionSub')}
        value={attention}
        tone={attention > 0 ? 'warning' : undefined}
      />
      <Metric label={t('metrics.agents')} sub={t('metrics.agentsSub')} value={agents} />
    </dl>
  )
}

function Metric({ label, sub, value, tone }: { label: string; sub: string; value: number; tone?: Tone }) {
  return (
    <div className="-mt-px -ml-px flex flex-col gap-0.5 border-border border-t border-l px-4 py-3">
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className="flex items-baseline gap-2">
        <span className="font-semibold text-xl tabular-nums">{value}</span>
        <span className="flex min-w-0 items-center gap-1.5 text-muted-foreground text-xs">
          {tone && <span aria-hidden className={cn('size-1.5 shrink-0 rounded-full', TONE_DOT_CLASSES[tone])} />}
          <span className="truncate">{sub}</span>
        </span>
      </dd>
    </div>
  )
}
