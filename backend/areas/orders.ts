import { randomUUID } from 'node:crypto'
import { isTerminalOrderStatus } from '@/commerce/orders/order-status'
import { computeOrderTotals, orderLineTotal } from '@/commerce/orders/order-totals'
import type { Order, OrderBody, OrderItemBody } from '@/commerce/orders/use-orders'
import { type Area, byId, type Call, defineArea, pageOf, RequestError } from '../area'
import { lotusCustomers } from '../samples/customers'
import { sampleOrders } from '../samples/orders'
import { lotusCoffeeProducts } from '../samples/products'
import { customers } from './customers'
import { products } from './products'

interface OrdersState {
  /** Newest first. */
  orders: Order[]
}

export const orders: Area<OrdersState> = defineArea<OrdersState>({
  name: 'orders',
  seed: ({ slug }) => ({
    orders: slug === 'lotus-coffee' ? sampleOrders(lotusCustomers(), lotusCoffeeProducts()) : [],
  }),
  routes: {
    'GET /v1/orders': (call) => {
      const status = call.query.get('status')
      const found = call.state.orders.filter((order) => !status || order.status === status)
      return { items: pageOf(found, call.query), total: found.length }
    },
    'POST /v1/orders': (call) => {
      const now = new Date().toISOString()
      const body = call.params as OrderBody
      const order = {
        ...toStoredOrder(call, body),
        id: randomUUID(),
        revision: 1,
        created_at: now,
        updated_at: now,
      } as Order
      call.state.orders.unshift(order)
      return order
    },
    'GET /v1/orders/:id': (call) => find(call),
    'PATCH /v1/orders/:id': (call) => {
      const order = find(call)
      const { expected_revision, ...changes } = call.params
      requireRevision(order, Number(expected_revision))
      if (isTerminalOrderStatus(order.status))
        throw new RequestError('FAILED_PRECONDITION', 'This order has come to its end and cannot be changed any more')
      Object.assign(order, changes.items ? toStoredOrder(call, changes as OrderBody, order) : changes)
      order.revision += 1
      order.updated_at = new Date().toISOString()
      return order
    },
    'DELETE /v1/orders/:id': (call) => {
      const order = find(call)
      requireRevision(order, Number(call.query.get('expected_revision')))
      if (order.status !== 'draft') throw new RequestError('FAILED_PRECONDITION', 'Only a draft can be deleted')
      const all = call.state.orders
      all.splice(all.indexOf(order), 1)
    },
  },
})

function find(call: Call<OrdersState>): Order {
  return byId(call.state.orders, call.path.id, 'Order')
}

function requireRevision(order: Order, expected: number) {
  if (order.revision !== expected) throw new RequestError('ALREADY_EXISTS', 'Somebody has changed this order meanwhile')
}

/** Returns the order as it is stored, with the current names of its customer and products, and with all totals. */
function toStoredOrder(call: Call<OrdersState>, body: OrderBody, before?: Order): Omit<Order, 'id' | 'revision'> {
  const customer = call.stateOf(customers).customers.find(({ id }) => id === body.customer_id)
  if (!customer) throw new RequestError('INVALID_REQUEST', 'The customer no longer exists')
  if (!body.items?.length) throw new RequestError('INVALID_REQUEST', 'An order needs at least one item')
  const items = body.items.map((item) => toStoredItem(call, item, before))
  const { subtotal, discount, total } = computeOrderTotals({
    lines: body.items,
    discount: body.discount,
    shippingAmount: body.shipping_amount,
    amountPaid: body.amount_paid,
    ...body.retail_details,
  })
  const { display_name, phone, email } = customer
  return {
    ...body,
    customer: { display_name, phone, email },
    currency: before?.currency ?? items[0]?.currency ?? 'VND',
    items: items.map(({ currency, ...item }) => item),
    subtotal,
    discount,
    total,
  }
}

function toStoredItem({ stateOf }: Call<OrdersState>, item: OrderItemBody, before?: Order) {
  const product = stateOf(products).products.find(({ id }) => id === item.product_id)
  const variant = product?.variants.find(({ id }) => id === item.variant_id)
  // The product may have been deleted since it was sold.
  const sold = before?.items?.find(({ variant_id }) => variant_id === item.variant_id)
  if (!variant && !sold) throw new RequestError('INVALID_REQUEST', 'A product of this order no longer exists')
  return {
    ...item,
    product_name: product?.name ?? sold?.product_name,
    variant_sku: variant?.variant_sku ?? sold?.variant_sku,
    total: orderLineTotal(item.quantity, item.unit_price, item.discount),
    currency: variant?.currency,
  }
}
