import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'
import { LocalTime } from '@/foundation/ui/local-time'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { RowListSkeleton } from '@/foundation/ui/skeleton'
import { orderCode } from '../order-labels'
import { type Order, useOrders } from '../use-orders'

interface RepeatedOrderDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The order is among the newest ones. */
  onFound: (order: Order) => void
  /** It isn't. */
  onRepeat: () => void
}

/** Asks before an order is sent again that may have been created, though its answer never came. */
export function RepeatedOrderDialog({ onFound, onRepeat, ...dialog }: RepeatedOrderDialogProps) {
  const { t } = useTexts('orders', 'common')
  return (
    <Dialog {...dialog}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('repeated.title')}</DialogTitle>
          <DialogDescription>{t('repeated.description')}</DialogDescription>
        </DialogHeader>
        <NewestOrders onFound={onFound} />
        <DialogFooter>
          <Button type="button" variant="outline" onClick={() => dialog.onOpenChange(false)}>
            {t('common:cancel')}
          </Button>
          <Button type="button" onClick={onRepeat}>
            {t('repeated.create')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

const MOST_SHOWN = 5

function NewestOrders({ onFound }: Pick<RepeatedOrderDialogProps, 'onFound'>) {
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
        <RowList aria-label={t('repeated.newest')}>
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
              onOpen={() => onFound(order)}
            />
          ))}
        </RowList>
      )}
    </DataState>
  )
}
