import { useNavigate } from 'react-router'
import { orderPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { RecordHeader } from '@/foundation/ui/record-header'
import { type OrderBody, useCreateOrder } from '../use-orders'
import { NewestOrders } from './newest-orders'
import { OrderForm } from './order-form'

export function OrderCreatePage() {
  const { t } = useTexts('orders')
  const navigate = useNavigate()
  const create = useCreateOrder(NewestOrders)

  async function send(body: OrderBody) {
    const order = await create.run(body)
    // A colleague may have gone on with it since.
    if (!order.isFound || create.hasMade(order, body)) return order
    // It lacks what was typed since, or is another one: whoever goes there is asked about that first, once the form has
    // taken in that nothing was saved.
    setTimeout(() => navigate(orderPath(order.id)))
    throw new Error('The order that was found is not the one in the form')
  }

  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.ORDERS}
        backLabel={t('detail.backToList')}
        name={t('createOrder')}
        details={t('subtitle')}
      />
      <OrderForm onSubmit={(bodyOver) => send(bodyOver())} onSaved={(order) => navigate(orderPath(order.id))} />
    </div>
  )
}
