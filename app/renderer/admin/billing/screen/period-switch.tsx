import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import type { BillingPeriod } from '../payment-order'

interface PeriodSwitchProps {
  value: BillingPeriod
  onChange: (period: BillingPeriod) => void
  yearlyBadge?: string
}

export function PeriodSwitch({ value, onChange, yearlyBadge }: PeriodSwitchProps) {
  const { t } = useTexts('billing')
  const yearly = (
    <>
      {t('period.yearly')}
      {yearlyBadge && <Badge variant="success">{yearlyBadge}</Badge>}
    </>
  )
  return (
    <SegmentedControl
      label={t('workspacePurchase.periodLabel')}
      value={value}
      onChange={onChange}
      choices={[
        { value: 'monthly', label: t('period.monthly') },
        { value: 'yearly', label: yearly },
      ]}
    />
  )
}
