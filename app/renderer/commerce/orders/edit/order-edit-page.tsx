import { CircleAlert } from 'lucide-react'
import { useNavigate, useParams } from 'react-router'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { orderPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { RecordHeader } from '@/foundation/ui/record-header'
import { LoadedOrder } from '../loaded-order'
import { orderCode } from '../order-labels'
import { isTerminalOrderStatus } from '../order-status'
import { type Order, useOrder, useUpdateOrder } from '../use-orders'
import { OrderForm } from './order-form'

export function OrderEditPage() {
  const { id = '' } = useParams()
  return <EditedOrder key={id} id={id} />
}

function EditedOrder({ id }: { id: string }) {
  const { t } = useTexts('orders')
  const query = useFreshRecord(useOrder(id))
  return (
    <LoadedOrder query={query} title={t('editOrder')} isEditing>
      {(order) => <OrderEditor order={order} />}
    </LoadedOrder>
  )
}

function OrderEditor({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const navigate = useNavigate()
  const update = useUpdateOrder()
  const backTo = orderPath(order.id)
  const isFinal = isTerminalOrderStatus(order.status) && !update.isPending
  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={backTo}
        backLabel={t('detail.backToList')}
        name={`${t('editOrder')} ${orderCode(order)}`}
        details={t('subtitle')}
      />
      {isFinal && (
        <Alert icon={<CircleAlert />}>
          <AlertDescription>{t('detail.terminalNotice')}</AlertDescription>
        </Alert>
      )}
      <OrderForm
        order={order}
        isFinal={isFinal}
        onSubmit={(buildBody) => update.mutateAsync({ order, buildBody })}
        onSaved={() => navigate(backTo)}
      />
    </div>
  )
}
