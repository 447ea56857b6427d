import { useState } from 'react'
import { LostAnswer } from '@/foundation/connection/api-error'
import type { CreatePaymentOrderRequest, PaymentOrderResponse } from './payment-order'
import { useCreatePaymentOrder } from './use-payment-orders'

interface OrderingOptions {
  /** Says that no order could be made. */
  failedText: string
  /** Closes the window that asks; the one that shows the payment opens in its place. */
  onOrdered: () => void
}

/** The way from a form to the payment: makes the order, tells a failure beside the form, then shows how to pay. */
export function useOrdering({ failedText, onOrdered }: OrderingOptions) {
  const [problem, setProblem] = useState('')
  const [ordered, setOrdered] = useState<PaymentOrderResponse>()
  const [isPaying, setPaying] = useState(false)

  const create = useCreatePaymentOrder()

  function order(request: CreatePaymentOrderRequest) {
    setProblem('')
    return create.run(request).then(
      (answer) => {
        setOrdered(answer)
        onOrdered()
        setPaying(true)
      },
      // After a lost answer the order may be there, as a toast has told.
      (failure) => setProblem(failure instanceof LostAnswer ? '' : failedText),
    )
  }

  return {
    order,
    isOrdering: create.isRunning,
    problem,
    setProblem,
    /** For the `PaymentOrderDialog`. */
    payment: { open: isPaying, onOpenChange: setPaying, orderResponse: ordered },
  }
}
