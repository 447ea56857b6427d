import { CalendarSync, Zap } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { ChoiceCard } from '@/foundation/ui/choice-card'
import type { CareCampaign } from './use-care-campaigns'

type CampaignType = CareCampaign['campaignType']

export function CampaignTypeBadge({ type }: { type: CampaignType }) {
  const { t } = useTexts('customers')
  const stopsOnReply = type === 'stop_on_reply'
  return (
    <Badge variant={stopsOnReply ? 'warning' : 'info'}>
      {stopsOnReply ? <Zap /> : <CalendarSync />}
      {t(stopsOnReply ? 'care.stopOnReply' : 'care.continuous')}
    </Badge>
  )
}

interface CampaignTypeCardsProps {
  /** The legend of the group. */
  label: string
  value: CampaignType
  onChange: (type: CampaignType) => void
  descriptions: Record<CampaignType, string>
}

/** Lets the user choose what happens when the customer replies. */
export function CampaignTypeCards({ label, value, onChange, descriptions }: CampaignTypeCardsProps) {
  const { t } = useTexts('customers')
  const card = (type: CampaignType, title: string) => (
    <ChoiceCard
      title={title}
      description={descriptions[type]}
      chosen={value === type}
      onChoose={() => onChange(type)}
    />
  )
  return (
    <fieldset className="flex min-w-0 flex-col gap-2">
      <legend className="mb-1.5 font-medium text-sm">{label}</legend>
      {card('stop_on_reply', t('care.stopOnReplyTitle'))}
      {card('continuous', t('care.continuousTitle'))}
    </fieldset>
  )
}
