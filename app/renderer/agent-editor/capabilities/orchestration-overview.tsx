import { Share2, TrendingUp } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { CapabilityCard } from './capability-card'

export function OrchestrationOverview() {
  const { t } = useTexts('v3-capabilities')
  return (
    <div className="flex flex-col gap-3">
      <CapabilityCard
        icon={Share2}
        title={t('orchestration.delegation.title')}
        description={t('orchestration.delegation.text')}
      />
      <CapabilityCard
        icon={TrendingUp}
        title={t('orchestration.optimization.title')}
        description={t('orchestration.optimization.text')}
      />
    </div>
  )
}
