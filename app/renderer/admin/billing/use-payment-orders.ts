import { useQuery } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'
import {
  type CreatePaymentOrderRequest,
  isAwaitingPayment,
  type PaymentOrder,
  type PaymentOrderResponse,
} from './payment-order'
import { BILLING } from './use-billing-config'

const ADDRESS = '/v1/billing/orders'
const POLL_INTERVAL = 3000

export function usePaymentOrders(limit = 20, offset = 0) {
  const http = useHttp()
  return useQuery({
    queryKey: [...BILLING, 'orders', { limit, offset }],
    queryFn: async () => {
      const paging = { limit: String(limit), offset: String(offset) }
      const answer = await http.get<PaymentOrder[] | { orders?: PaymentOrder[] | null } | undefined>(ADDRESS, paging)
      return Array.isArray(answer) ? answer : (answer?.orders ?? [])
    },
    staleTime: 10_000,
  })
}

/** Follows one order for as long as a payment may still arrive. */
export function usePaymentOrder(id: string | undefined, enabled = true) {
  const http = useHttp()
  return useQuery({
    queryKey: [...BILLING, 'order', id ?? ''],
    queryFn: () => http.get<PaymentOrderResponse>(`${ADDRESS}/${pathSegment(id ?? '')}`),
    enabled: enabled && !!id,
    refetchInterval: ({ state }) => {
      const order = state.data?.order
      return !order || isAwaitingPayment(order) ? POLL_INTERVAL : false
    },
  })
}

/**
 * Hands over the order as soon as it is made, while all that shows payments is still read again. Rejects without a toast:
 * the form that asks for it says what failed.
 */
export function useCreatePaymentOrder(onCreated: (answer: PaymentOrderResponse) => void) {
  const http = useHttp()
  return useChange({
    send: async (request: CreatePaymentOrderRequest) =>
      onCreated(await http.post<PaymentOrderResponse>(ADDRESS, request)),
    stale: [BILLING],
    failed: false,
  })
}
