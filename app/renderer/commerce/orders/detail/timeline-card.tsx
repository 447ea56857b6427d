import { useTexts } from '@/foundation/texts/use-texts'
import { Fact, Facts, FactsCard } from '@/foundation/ui/facts'
import { OrderTime } from '../order-time'
import type { Order } from '../use-orders'

export function TimelineCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  return (
    <FactsCard title={t('detail.timeline')}>
      <Facts className="sm:grid-cols-2 lg:grid-cols-1 xl:grid-cols-1">
        <Fact label={t('table.createdAt')}>
          <OrderTime time={order.created_at} />
        </Fact>
        <Fact label={t('table.updatedAt')}>
          <OrderTime time={order.updated_at} />
        </Fact>
      </Facts>
    </FactsCard>
  )
}
