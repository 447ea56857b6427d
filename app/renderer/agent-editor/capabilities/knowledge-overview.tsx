import { FileSearch, Lightbulb } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { CapabilityCard } from './capability-card'

export function KnowledgeOverview() {
  const { t } = useTexts('v3-capabilities')
  return (
    <div className="flex flex-col gap-3">
      <CapabilityCard
        icon={FileSearch}
        title={t('knowledge.platform.title')}
        description={t('knowledge.platform.text')}
      />
      <CapabilityCard
        icon={Lightbulb}
        title={t('knowledge.synthesis.title')}
        description={t('knowledge.synthesis.text')}
      />
    </div>
  )
}
