import { Field } from '@/foundation/form/fields'
import { formatVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { SegmentedControl } from '@/foundation/ui/segmented-control'

interface QuickPicksProps {
  /** In whole đồng. */
  amounts: number[]
  value: number | undefined
  onChange: (amount: number) => void
  /** The label of the amount 0. */
  noneLabel?: string
}

/** Buttons for common amounts, shown beside a field for any other amount. */
export function QuickPicks({ amounts, value, onChange, noneLabel }: QuickPicksProps) {
  const { t } = useTexts('billing')
  return (
    <Field group label={t('topup.quickPicks')}>
      {() => (
        <SegmentedControl
          label={t('topup.quickPicks')}
          value={String(value)}
          onChange={(pick) => onChange(Number(pick))}
          choices={amounts.map((amount) => ({
            value: String(amount),
            label: (!amount && noneLabel) || formatVnd(amount),
          }))}
          className={cn('grid w-full grid-cols-2 sm:grid-cols-3', noneLabel && '*:first:col-span-2')}
        />
      )}
    </Field>
  )
}
