import { type QueryClient, type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { serverTime } from '@/foundation/connection/server-clock'
import { useHttp } from '@/foundation/connection/use-http'
import { useChange } from '@/foundation/data/use-change'
import { useAuthStore } from '@/foundation/session/auth-store'
import {
  type CreatePaymentOrderRequest,
  isAwaitingPayment,
  type PaymentOrder,
  type PaymentOrderResponse,
} from './payment-order'
import { BILLING } from './use-billing-plans'

const ORDER = [...BILLING, 'order']
const ADDRESS = '/v1/billing/orders'
const POLL_INTERVAL = 3000
/** Of a payment that nobody looks at any more. */
const FOLLOW_INTERVAL = 20_000

/**
 * The latest orders. While one waits for its payment they are read again by themselves: the money may arrive after the
 * window that shows how to pay was closed, and a transfer of the last minute be found after the order's end.
 */
export function usePaymentOrders(limit = 20, offset = 0) {
  const http = useHttp()
  const cache = useQueryClient()
  const queryKey = [...BILLING, 'orders', { limit, offset }]
  return useQuery({
    queryKey,
    queryFn: async () => {
      const paging = { limit: String(limit), offset: String(offset) }
      const answer = await http.get<PaymentOrder[] | { orders?: PaymentOrder[] | null } | undefined>(ADDRESS, paging)
      const orders = Array.isArray(answer) ? answer : (answer?.orders ?? [])
      const waited = cache.getQueryData<PaymentOrder[]>(queryKey)?.filter(({ status }) => status === 'pending') ?? []
      if (orders.some(({ id, status }) => status === 'fulfilled' && waited.some((one) => one.id === id)))
        readWhatPaymentsChange(cache, [...BILLING, 'subscription'], ORDER)
      return orders
    },
    refetchInterval: ({ state }) => state.data?.some(({ status }) => status === 'pending') && FOLLOW_INTERVAL,
    staleTime: 10_000,
  })
}

/** The money, and what else is named by its cache key. */
export function readWhatPaymentsChange(cache: QueryClient, ...billing: QueryKey[]) {
  const { tenantId } = useAuthStore.getState()
  const { wallet, ledger } = queryKeys.workspace
  for (const queryKey of [wallet(tenantId), ledger(tenantId), ...billing]) void cache.invalidateQueries({ queryKey })
}

/** Follows one order until an answer from after its end: a payment may have arrived while nobody could ask. */
export function usePaymentOrder(id: string | undefined, enabled = true) {
  const http = useHttp()
  return useQuery({
    queryKey: [...ORDER, id ?? ''],
    queryFn: () => http.get<PaymentOrderResponse>(`${ADDRESS}/${pathSegment(id ?? '')}`),
    enabled: enabled && !!id,
    refetchInterval: ({ state }) => {
      const order = state.data?.order
      return !order || isAwaitingPayment(order, serverTime(state.dataUpdatedAt)) ? POLL_INTERVAL : false
    },
  })
}

/** Rejects without a toast: the form that asks for the order says what failed. */
export function useCreatePaymentOrder() {
  const cache = useQueryClient()
  return useChange({
    creates: true,
    send: async (request: CreatePaymentOrderRequest, { http }) => {
      const answer = await http.post<PaymentOrderResponse>(ADDRESS, request)
      // Not by `stale`: whoever pays waits for nothing else.
      void cache.invalidateQueries({ queryKey: BILLING })
      return answer
    },
    staleWhenLost: [BILLING],
    failed: false,
  })
}
