import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { Clients } from '@/foundation/connection/clients'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows, withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import { useTexts } from '@/foundation/texts/use-texts'
import type { OrderStatus } from './order-status'

/** A sales order. Every amount is a whole number of minor units of its currency. */
export interface Order {
  id: string
  status: OrderStatus
  /** Each write sends the revision it is based on, so that the server can reject it after a change by another user. */
  revision: number
  currency: string
  customer_id: string
  customer?: { display_name?: string; phone?: string; email?: string } | null
  recipient?: OrderRecipient | null
  items?: OrderItem[] | null
  subtotal: number
  discount: number
  /** As entered. It isn't charged when shipping is free or the shop pays. */
  shipping_amount: number
  total: number
  amount_paid: number
  /** For the staff only. */
  notes?: string
  created_at?: string
  updated_at?: string
  retail_details?: OrderRetailDetails | null
}

export interface OrderRecipient {
  recipient_name: string
  recipient_phone: string
  address: string
  province: string
  district: string
  commune: string
}

/** An order line in a request. */
export interface OrderItemBody {
  product_id: string
  variant_id: string
  quantity: number
  unit_price: number
  /** For the whole line. */
  discount: number
}

export interface OrderItem extends OrderItemBody {
  product_name?: string
  variant_sku?: string
  total?: number
}

export interface OrderRetailDetails {
  /** Sold in the shop, not delivered. */
  received_at_shop?: boolean
  /** The sales channel, such as a Facebook page or a marketplace. */
  account_name?: string
  /** The shop's own code for the order. */
  custom_id?: string
  /** The staff are stored by name, not by id. */
  assigning_seller_name?: string
  assigning_care_name?: string
  marketer_name?: string
  /** Despite its name, the staff member who packs the order. */
  packing_note?: string
  /** Copied from the customer's record when the order is saved. */
  customer_gender?: string
  customer_date_of_birth?: string
  package_length_cm?: number
  package_width_cm?: number
  package_height_cm?: number
  warehouse_name?: string
  /** The carrier's fee, which isn't part of the total. */
  shipment_fee?: number
  shipment_description?: string
  charge_only_if_returned?: boolean
  /** Printed on the receipt or the shipping label. */
  note_print?: string
  tags?: string[] | null
  /** Midnight UTC of the day, or empty. */
  estimate_delivery_date?: string
  returned_reason?: { name?: string } | null
  surcharge?: number
  tax?: number
  customer_pay_fee?: boolean
  is_free_shipping?: boolean
  tracking_info?: { carrier_name?: string; tracking_code?: string; label_url?: string } | null
}

export interface OrderBody {
  customer_id: string
  recipient: OrderRecipient
  items: OrderItemBody[]
  discount: number
  shipping_amount: number
  amount_paid: number
  status: OrderStatus
  notes?: string
  retail_details: OrderRetailDetails
  /** Only for an existing order: the revision that the changes are based on. */
  expected_revision?: number
}

/** The server omits amounts of 0. */
function normalizeOrder(sent: Order): Order {
  const order = { ...NO_AMOUNTS, ...withoutNulls(sent) }
  return { ...order, items: normalizeRows(order.items, { unit_price: 0, discount: 0 }) }
}

const NO_AMOUNTS = { subtotal: 0, discount: 0, shipping_amount: 0, total: 0, amount_paid: 0 }

const orderKey = (id: string) => [...queryKeys.orders.all, 'detail', id]

/** The orders in pages of 20, optionally only those with one status. */
export function useOrders(status: OrderStatus | '') {
  const http = useHttp()
  return usePaginatedQuery({
    queryKey: (request) => [...queryKeys.orders.all, 'list', { status, ...request }],
    queryFn: async ({ limit, offset }) => {
      const query = { status, limit: String(limit), offset: String(offset) }
      const response = await http.get<{ items?: Order[] | null; total?: number }>('/v1/orders', query)
      return { items: (response?.items ?? []).map(normalizeOrder), total: response?.total ?? 0 }
    },
    pageSize: 20,
    staleTime: 10_000,
  })
}

export function useOrder(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: orderKey(id),
    queryFn: () => loadOrder(http, id),
    enabled: id !== '',
  })
}

async function loadOrder(http: HttpClient, id: string): Promise<Order> {
  return normalizeOrder(await http.get<Order>(`/v1/orders/${pathSegment(id)}`))
}

/** Mutations of an existing order are based on the version that the user has seen. */
interface OrderInput {
  order: Order
}

const SHARED_OPTIONS = {
  writes: ({ order }: OrderInput) => ['order', order.id],
  rebase: async ({ order }: OrderInput, { http }: Clients) => ({ order: await loadOrder(http, order.id) }),
}

interface OrderUpdate extends OrderInput {
  buildBody: (stored: Order) => OrderBody
}

export function useCreateOrder() {
  const cache = useQueryClient()
  const { t } = useTexts('orders')
  return useAppMutation({
    mutationFn: async (body: OrderBody, { http }) => {
      const order = normalizeOrder(await http.post<Order>('/v1/orders', body))
      cache.setQueryData(orderKey(order.id), order)
      return order
    },
    creates: true,
    invalidates: [queryKeys.orders.all],
    successToast: t('messages.createSuccess'),
  })
}

export function useUpdateOrder() {
  const cache = useQueryClient()
  const { t } = useTexts('orders')
  return useAppMutation({
    mutationFn: async ({ order, buildBody }: OrderUpdate, { http }) => {
      const saved = normalizeOrder(await http.patch<Order>(`/v1/orders/${pathSegment(order.id)}`, buildBody(order)))
      cache.setQueryData(orderKey(order.id), saved)
      return saved
    },
    ...SHARED_OPTIONS,
    invalidates: [queryKeys.orders.all],
    successToast: t('messages.updateSuccess'),
  })
}

interface StatusChange extends OrderInput {
  status: OrderStatus
}

export function useUpdateOrderStatus() {
  const { t } = useTexts('orders')
  return useAppMutation({
    mutationFn: ({ order, status }: StatusChange, { http }) =>
      http.patch<Order>(`/v1/orders/${pathSegment(order.id)}`, { status, expected_revision: order.revision }),
    ...SHARED_OPTIONS,
    invalidates: [queryKeys.orders.all],
    successToast: t('messages.statusUpdated'),
  })
}

export function useDeleteOrder() {
  const cache = useQueryClient()
  const { t } = useTexts('orders')
  return useAppMutation({
    mutationFn: async ({ order: { id, revision } }: OrderInput, { http }) => {
      const queryKey = orderKey(id)
      await http.delete(`/v1/orders/${pathSegment(id)}?expected_revision=${revision}`).catch(async (failure) => {
        // Another user may have changed the order. The next try then needs its latest revision.
        await cache.invalidateQueries({ queryKey })
        throw failure
      })
      // A screen that still shows the order must not refetch it, but one that is opened later must.
      await cache.cancelQueries({ queryKey })
      await cache.invalidateQueries({ queryKey, refetchType: 'none' })
    },
    ...SHARED_OPTIONS,
    invalidates: [['orders', 'list']],
    successToast: t('messages.deleteSuccess'),
  })
}
