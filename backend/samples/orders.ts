import { ORDER_STATUSES } from '@/commerce/orders/order-status'
import { computeOrderTotals, orderLineTotal } from '@/commerce/orders/order-totals'
import type { Order, OrderItem, OrderRetailDetails } from '@/commerce/orders/use-orders'
import type { Customer } from '@/inbox/customers/use-customers'
import type { StoredProduct as Product } from './products'

const HOUR = 3_600_000
const SOURCES = ['Facebook', 'Zalo', '', 'Shopee', 'Website', '']
const STAFF = ['Oscar Operator', 'Adam Admin', '', 'Olivia Owner']
const TAGS = ['Gấp', 'Quà tặng', 'Khách quen', 'Bán sỉ', 'Giao buổi sáng']
const CARRIERS = ['GHTK', 'GHN', 'Viettel Post']

/** Forty-six orders of all kinds, newest first. */
export function sampleOrders(customers: Customer[], products: Product[]): Order[] {
  const sold = products.filter(({ status, variants }) => status === 'active' && variants[0]?.currency === 'VND')
  const abroad = products.find(({ variants }) => variants[0]?.currency === 'USD')
  return [...Array(46).keys()].map((index) => {
    const customer = customers[(index * 7) % customers.length]
    const goods =
      index === 4 && abroad
        ? [abroad]
        : [...Array((index % 3) + 1).keys()].map((n) => sold[(index + n * 5) % sold.length])
    return orderOf(
      index,
      customer,
      goods.filter((product) => product !== undefined),
    )
  })
}

function orderOf(index: number, customer: Customer | undefined, goods: Product[]): Order {
  const inStore = index % 5 === 2
  const items = goods.flatMap((product, line): OrderItem[] => {
    const variant = product.variants[index % product.variants.length]
    if (!variant) return []
    const item = {
      quantity: ((index + line) % 4) + 1,
      unit_price: variant.price_minor,
      discount: index % 6 === 1 && line === 0 ? Math.round(variant.price_minor / 10) : 0,
    }
    return [
      {
        ...item,
        product_id: product.id,
        variant_id: variant.id,
        product_name: product.name,
        variant_sku: variant.variant_sku,
        total: orderLineTotal(item.quantity, item.unit_price, item.discount),
      },
    ]
  })
  const currency = goods[0]?.variants[0]?.currency ?? 'VND'
  const details = index === 9 ? undefined : detailsOf(index, inStore, customer)
  const shipping = inStore ? 0 : currency === 'VND' ? 30_000 : 1200
  const status = ORDER_STATUSES[index % ORDER_STATUSES.length] ?? 'new'
  const totals = computeOrderTotals({ lines: items, discount: 0, shippingAmount: shipping, amountPaid: 0, ...details })
  const isPaid = ['received', 'collected', 'completed'].includes(status) || index % 4 === 3
  const created = new Date(Date.now() - index * 7 * HOUR - HOUR / 2).toISOString()
  const address = customer?.shipping_addresses?.[0]
  return {
    id: `${(0x5f3a91c0 + index * 7919).toString(16)}-0d2b-4c57-9a41-${String(index).padStart(12, '0')}`,
    status,
    revision: (index % 3) + 1,
    currency,
    customer_id: customer?.id ?? '',
    customer: { display_name: customer?.display_name, phone: customer?.phone, email: customer?.email },
    recipient: {
      recipient_name: customer?.display_name ?? '',
      recipient_phone: customer?.phone ?? '',
      address: address?.address ?? (inStore ? 'Quầy Lotus Coffee' : '12 Lê Lợi'),
      province: address?.province ?? '',
      district: address?.district ?? '',
      commune: address?.commune ?? '',
    },
    items,
    subtotal: totals.subtotal,
    discount: totals.discount,
    shipping_amount: shipping,
    total: totals.total,
    amount_paid: isPaid ? totals.total : index % 7 === 0 ? Math.round(totals.total / 2) : 0,
    notes: index % 4 === 0 ? 'Gọi trước khi giao 30 phút.' : '',
    created_at: created,
    updated_at: created,
    retail_details: details,
  }
}

function detailsOf(index: number, inStore: boolean, customer: Customer | undefined): OrderRetailDetails {
  return {
    received_at_shop: inStore,
    account_name: SOURCES[index % SOURCES.length],
    custom_id: index % 3 === 0 ? `LC-${2650 - index}` : '',
    assigning_seller_name: STAFF[index % STAFF.length],
    assigning_care_name: STAFF[(index + 1) % STAFF.length],
    marketer_name: '',
    packing_note: index % 5 === 0 ? 'Vera Viewer' : '',
    customer_gender: customer?.gender ?? '',
    customer_date_of_birth: customer?.retail_details?.date_of_birth ?? '',
    ...(!inStore && { package_length_cm: 24, package_width_cm: 16, package_height_cm: 10 }),
    warehouse_name: inStore ? '' : 'Kho Quận 1',
    shipment_fee: inStore ? 0 : 22_000,
    shipment_description: '',
    charge_only_if_returned: index % 9 === 0,
    note_print: index % 6 === 0 ? 'Cho xem hàng trước khi thanh toán.' : '',
    tags: TAGS.slice(0, index % 6),
    estimate_delivery_date: inStore
      ? ''
      : `${new Date(Date.now() + 2 * 24 * HOUR).toISOString().slice(0, 10)}T00:00:00.000Z`,
    returned_reason: { name: index % 19 === 14 ? 'Không liên lạc được với khách' : '' },
    surcharge: index % 8 === 0 ? 5000 : 0,
    tax: 0,
    customer_pay_fee: index % 7 !== 5,
    is_free_shipping: index % 10 === 6,
    tracking_info: inStore
      ? { carrier_name: '', tracking_code: '', label_url: '' }
      : {
          carrier_name: CARRIERS[index % CARRIERS.length],
          tracking_code: `TRK${81_000_000 + index * 137}`,
          label_url: index % 2 ? 'https://example.com/labels/81000137' : '',
        },
  }
}
