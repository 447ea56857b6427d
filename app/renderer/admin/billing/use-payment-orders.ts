import { type QueryClient, type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { serverTime } from '@/foundation/connection/server-clock'
import { useHttp } from '@/foundation/connection/use-http'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useAuthStore } from '@/foundation/session/auth-store'
import {
  type CreatePaymentOrderRequest,
  isAwaitingPayment,
  type PaymentOrder,
  type PaymentOrderResponse,
} from './payment-order'
import { BILLING } from './use-billing-plans'

const ORDER = [...BILLING, 'order']
const PATH = '/v1/billing/orders'
const POLL_INTERVAL = 3000
/** For pending orders whose payment dialog is closed. */
const FOLLOW_INTERVAL = 20_000

/**
 * The latest orders. The list is polled while an order is pending: the money may arrive after the payment dialog was
 * closed, and a last-minute transfer may be found after the order has expired.
 */
export function usePaymentOrders(limit = 20, offset = 0) {
  const http = useHttp()
  const cache = useQueryClient()
  const queryKey = [...BILLING, 'orders', { limit, offset }]
  return useQuery({
    queryKey,
    queryFn: async () => {
      const pagination = { limit: String(limit), offset: String(offset) }
      const response = await http.get<PaymentOrder[] | { orders?: PaymentOrder[] | null } | undefined>(PATH, pagination)
      const orders = Array.isArray(response) ? response : (response?.orders ?? [])
      const previouslyPending =
        cache.getQueryData<PaymentOrder[]>(queryKey)?.filter(({ status }) => status === 'pending') ?? []
      if (orders.some(({ id, status }) => status === 'fulfilled' && previouslyPending.some((one) => one.id === id)))
        invalidateAfterPayment(cache, [...BILLING, 'subscription'], ORDER)
      return orders
    },
    refetchInterval: ({ state }) => state.data?.some(({ status }) => status === 'pending') && FOLLOW_INTERVAL,
    staleTime: 10_000,
  })
}

/** Invalidates the wallet and its ledger, and the given `billing` queries. */
export function invalidateAfterPayment(cache: QueryClient, ...billing: QueryKey[]) {
  const { tenantId } = useAuthStore.getState()
  const { wallet, ledger } = queryKeys.workspace
  for (const queryKey of [wallet(tenantId), ledger(tenantId), ...billing]) void cache.invalidateQueries({ queryKey })
}

/** Polls an order until a response from after its expiry: a payment may have arrived while the client was offline. */
export function usePaymentOrder(id: string | undefined, enabled = true) {
  const http = useHttp()
  return useQuery({
    queryKey: [...ORDER, id ?? ''],
    queryFn: () => http.get<PaymentOrderResponse>(`${PATH}/${pathSegment(id ?? '')}`),
    enabled: enabled && !!id,
    refetchInterval: ({ state }) => {
      const order = state.data?.order
      return !order || isAwaitingPayment(order, serverTime(state.dataUpdatedAt)) ? POLL_INTERVAL : false
    },
  })
}

/** Shows no error toast, since the form shows the error. */
export function useCreatePaymentOrder() {
  const cache = useQueryClient()
  return useAppMutation({
    creates: true,
    mutationFn: async (request: CreatePaymentOrderRequest, { http }) => {
      const response = await http.post<PaymentOrderResponse>(PATH, request)
      // Not through `invalidates`: the payment dialog would only open after the refetch.
      void cache.invalidateQueries({ queryKey: BILLING })
      return response
    },
    invalidatesWhenLost: [BILLING],
    errorToast: false,
  })
}
