import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import type { CustomerFacets, CustomerStatus } from '../use-customers'

interface CustomerStatusSegmentProps {
  /** Empty for both. */
  value: CustomerStatus | ''
  onChange: (status: CustomerStatus | '') => void
  /** Some servers count nothing. */
  facets: CustomerFacets | undefined
}

export function CustomerStatusSegment({ value, onChange, facets }: CustomerStatusSegmentProps) {
  const { t } = useTexts('customers')
  const choices = [
    { status: '', label: t('filters.all'), count: facets && facets.active + facets.archived },
    { status: 'active', label: t('status.active'), count: facets?.active },
    { status: 'archived', label: t('status.archived'), count: facets?.archived },
  ] as const
  return (
    // biome-ignore lint/a11y/useSemanticElements: buttons that belong together, no fields of a form
    <div role="group" aria-label={t('filters.status')} className="flex gap-1">
      {choices.map(({ status, label, count }) => (
        <Button
          key={status}
          type="button"
          size="sm"
          variant={value === status ? 'secondary' : 'ghost'}
          aria-pressed={value === status}
          onClick={() => onChange(status)}
        >
          {label}
          {count !== undefined && <span className="text-muted-foreground text-xs tabular-nums">{count}</span>}
        </Button>
      ))}
    </div>
  )
}
