import { useState } from 'react'
import { useNavigate } from 'react-router'
import { LostAnswer } from '@/foundation/connection/api-error'
import { orderPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { RecordHeader } from '@/foundation/ui/record-header'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type Order, type OrderBody, useCreateOrder } from '../use-orders'
import { OrderForm } from './order-form'
import { RepeatedOrderDialog } from './repeated-order-dialog'

export function OrderCreatePage() {
  const { t } = useTexts('orders')
  const navigate = useNavigate()
  const { create, question } = useCreateOnce()
  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.ORDERS}
        backLabel={t('detail.backToList')}
        name={t('createOrder')}
        details={t('subtitle')}
      />
      <OrderForm onSubmit={create} onSaved={(order) => navigate(orderPath(order.id))} />
      <RepeatedOrderDialog {...question} />
    </div>
  )
}

interface Repetition {
  body: OrderBody
  settle: (order: Order | Promise<Order>) => void
}

/** Creates an order. After a lost answer nobody knows whether there is one: the next try waits for a person to look. */
function useCreateOnce() {
  const { run } = useCreateOrder()
  const [isUncertain, setUncertain] = useState(false)
  const asking = useDialog<Repetition>()

  async function send(body: OrderBody) {
    setUncertain(false)
    return run(body).catch((failure: unknown) => {
      setUncertain(failure instanceof LostAnswer)
      throw failure
    })
  }

  function answer(order: (body: OrderBody) => Order | Promise<Order>) {
    if (asking.subject) asking.subject.settle(order(asking.subject.body))
    asking.close()
  }

  return {
    create: (body: OrderBody) =>
      isUncertain ? new Promise<Order>((settle) => asking.open({ body, settle })) : send(body),
    question: {
      open: asking.isOpen,
      onOpenChange: (open: boolean) => open || answer(() => Promise.reject(new Error('Not sent again'))),
      onFound: (found: Order) => answer(() => found),
      onRepeat: () => answer(send),
    },
  }
}
