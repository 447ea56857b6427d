import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import type { BillingPeriod } from '../payment-order'

interface PeriodSwitchProps {
  value: BillingPeriod
  onChange: (period: BillingPeriod) => void
  yearlyBadge?: string
}

export function PeriodSwitch({ value, onChange, yearlyBadge }: PeriodSwitchProps) {
  const { t } = useTexts('billing')
  return (
    <div className="flex w-fit max-w-full rounded-lg border border-border bg-muted p-0.5">
      {(['monthly', 'yearly'] as const).map((period) => (
        <button
          key={period}
          type="button"
          aria-pressed={period === value}
          onClick={() => onChange(period)}
          className={cn(
            'flex h-control items-center gap-2 rounded-md px-3 font-medium text-sm transition-colors',
            period === value ? 'bg-surface text-foreground shadow-sm' : 'text-muted-foreground hover:text-foreground',
          )}
        >
          {t(`period.${period}`)}
          {period === 'yearly' && yearlyBadge && <Badge variant="success">{yearlyBadge}</Badge>}
        </button>
      ))}
    </div>
  )
}
