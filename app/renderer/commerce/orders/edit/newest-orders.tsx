import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { RowListSkeleton } from '@/foundation/ui/skeleton'
import { orderCode } from '../order-labels'
import { type CreatedOrder, useOrders } from '../use-orders'

const MOST_SHOWN = 5

/** Where an order must be whose creation was never answered. */
export function NewestOrders({ onFound }: { onFound: (order: CreatedOrder) => void }) {
  const { t } = useTexts('orders')
  // An older copy of the list would lack the very order that is looked for.
  const query = useFreshRecord(useOrders('').query)
  return (
    <DataState
      query={query}
      skeleton={<RowListSkeleton rows={MOST_SHOWN} />}
      isEmpty={({ items }) => items.length === 0}
      empty={<p className="text-muted-foreground text-sm">{t('empty.noOrders')}</p>}
    >
      {({ items }) => (
        <RowList aria-label={t('newest')}>
          {items.slice(0, MOST_SHOWN).map((order) => (
            <ListRow
              key={order.id}
              title={order.recipient?.recipient_name || order.customer?.display_name || orderCode(order)}
              details={
                <>
                  <span>{orderCode(order)}</span>
                  <LocalTime date={order.created_at} form="digits" none="-" />
                </>
              }
              facts={formatMinorMoney(order.total, order.currency)}
              onOpen={() => onFound({ ...order, isFound: true })}
            />
          ))}
        </RowList>
      )}
    </DataState>
  )
}
