import { Bot, CircleCheck, Radio, TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatCard } from '@/foundation/ui/stat-card'
import { countChannels, type ListedChannel } from './channel-overview'

/** The state of the channels in four numbers. */
export function ChannelMetrics({ channels }: { channels: ListedChannel[] }) {
  const { t } = useTexts('channels')
  const { healthy, attention, agents } = countChannels(channels)
  return (
    <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
      <StatCard icon={Radio} label={t('metrics.total')} sub={t('metrics.totalSub')} value={channels.length} />
      <StatCard icon={Healthy} label={t('metrics.healthy')} sub={t('metrics.healthySub')} value={healthy} />
      <StatCard
        icon={attention > 0 ? Attention : TriangleAlert}
        label={t('metrics.attention')}
        sub={t('metrics.attentionSub')}
        value={attention}
      />
      <StatCard icon={Bot} label={t('metrics.agents')} sub={t('metrics.agentsSub')} value={agents} />
    </div>
  )
}

const Healthy = ({ className }: { className?: string }) => <CircleCheck className={`${className} text-success`} />
const Attention = ({ className }: { className?: string }) => <TriangleAlert className={`${className} text-warning`} />
