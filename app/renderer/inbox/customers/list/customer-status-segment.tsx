import { useTexts } from '@/foundation/texts/use-texts'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import type { CustomerFacets, CustomerStatus } from '../use-customers'

interface CustomerStatusSegmentProps {
  /** An empty string means all customers. */
  value: CustomerStatus | ''
  onChange: (status: CustomerStatus | '') => void
  /** Not sent by all servers. */
  facets: CustomerFacets | undefined
}

export function CustomerStatusSegment({ value, onChange, facets }: CustomerStatusSegmentProps) {
  const { t } = useTexts('customers')
  const choice = (status: CustomerStatus | '', label: string, count: number | undefined) => ({
    value: status,
    label: (
      <>
        {label}
        {count !== undefined && <span className="text-muted-foreground text-xs tabular-nums">{count}</span>}
      </>
    ),
  })
  return (
    <SegmentedControl
      label={t('filters.status')}
      value={value}
      onChange={onChange}
      choices={[
        choice('', t('filters.all'), facets && facets.active + facets.archived),
        choice('active', t('status.active'), facets?.active),
        choice('archived', t('status.archived'), facets?.archived),
      ]}
    />
  )
}
