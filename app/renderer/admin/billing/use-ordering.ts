import { useState } from 'react'
import { LostResponseError } from '@/foundation/connection/api-error'
import type { CreatePaymentOrderRequest, PaymentOrderResponse } from './payment-order'
import { useCreatePaymentOrder } from './use-payment-orders'

interface OrderingOptions {
  /** The error if no order could be created. */
  errorText: string
  /** Closes the form's dialog. The payment dialog opens in its place. */
  onOrdered: () => void
}

/** Creates an order from a form, then opens the payment dialog. Errors are shown in the form. */
export function useOrdering({ errorText, onOrdered }: OrderingOptions) {
  const [error, setError] = useState('')
  const [ordered, setOrdered] = useState<PaymentOrderResponse>()
  const [isPaying, setPaying] = useState(false)

  const create = useCreatePaymentOrder()

  function order(request: CreatePaymentOrderRequest) {
    setError('')
    return create.mutateAsync(request).then(
      (response) => {
        setOrdered(response)
        onOrdered()
        setPaying(true)
      },
      // After a lost response the order may exist. A toast has already explained that.
      (error) => setError(error instanceof LostResponseError ? '' : errorText),
    )
  }

  return {
    order,
    isOrdering: create.isPending,
    error,
    setError,
    /** Props for `PaymentOrderDialog`. */
    payment: { open: isPaying, onOpenChange: setPaying, orderResponse: ordered },
  }
}
