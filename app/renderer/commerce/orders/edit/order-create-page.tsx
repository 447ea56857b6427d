import { useNavigate } from 'react-router'
import { orderPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { RecordHeader } from '@/foundation/ui/record-header'
import { useCreateOrder } from '../use-orders'
import { OrderForm } from './order-form'

export function OrderCreatePage() {
  const { t } = useTexts('orders')
  const navigate = useNavigate()
  const create = useCreateOrder()

  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.ORDERS}
        backLabel={t('detail.backToList')}
        name={t('createOrder')}
        details={t('subtitle')}
      />
      <OrderForm
        onSubmit={(buildBody) => create.mutateAsync(buildBody())}
        onSaved={(order) => navigate(orderPath(order.id))}
      />
    </div>
  )
}
