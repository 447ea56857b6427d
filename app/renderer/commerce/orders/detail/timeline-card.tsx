import { useTexts } from '@/foundation/texts/use-texts'
import { Fact, Facts, FactsCard } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import type { Order } from '../use-orders'

export function TimelineCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  return (
    <FactsCard title={t('detail.timeline')}>
      <Facts className="xl:grid-cols-1">
        <Fact label={t('table.createdAt')}>
          <LocalTime date={order.created_at} form="digits" none="-" />
        </Fact>
        <Fact label={t('table.updatedAt')}>
          <LocalTime date={order.updated_at} form="digits" none="-" />
        </Fact>
      </Facts>
    </FactsCard>
  )
}
