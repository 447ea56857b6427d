import type { UseFormReturn } from '@/foundation/form/use-form'
import { minorToMajor, parseMoney } from '@/foundation/format/minor-money'
import type { Customer } from '@/inbox/customers/use-customers'
import type { OrderStatus } from '../order-status'
import type { Order, OrderBody, OrderItem, OrderItemBody, OrderRecipient } from '../use-orders'

/** An order line in the form. Name and SKU are read-only. */
export interface OrderFormLine extends OrderItemBody {
  /** The variant that is sold. When two users edit an order, lines of different variants are never merged. */
  key: string
  product_name: string
  variant_sku: string
  /** The currency of the order. A new order takes it from its first line. */
  currency: string
}

/** Amounts are in minor units, except `surchargeText` and `taxText`. */
export interface OrderFormValues {
  status: OrderStatus
  received_at_shop: boolean
  custom_id: string
  account_name: string
  assigning_seller_name: string
  assigning_care_name: string
  marketer_name: string
  tags: string[]

  customer_id: string
  recipient: OrderRecipient
  note_print: string
  notes: string

  lines: OrderFormLine[]

  carrier_name: string
  tracking_code: string
  label_url: string
  packing_note: string
  package_length_cm: number
  package_width_cm: number
  package_height_cm: number
  warehouse_name: string
  shipment_fee: number
  shipment_description: string
  charge_only_if_returned: boolean
  /** YYYY-MM-DD or empty. */
  estimate_delivery_date: string
  is_free_shipping: boolean
  customer_pay_fee: boolean
  shipping_amount: number
  returned_reason: string

  discount: number
  amount_paid: number
  /** As entered, in major units: the first line can still change the currency, and with it the minor unit. */
  surchargeText: string
  taxText: string
}

export interface OrderSectionProps {
  form: UseFormReturn<OrderFormValues>
  /** The currency of all amounts in the form. */
  currency: string
}

/** The initial values of the form. Without an order they are empty. */
export function orderFormValues(order?: Order): OrderFormValues {
  const details = order?.retail_details ?? {}
  const tracking = details.tracking_info ?? {}
  const recipient = order?.recipient
  const amountText = (amount: number | undefined) => (amount ? String(minorToMajor(amount, order?.currency)) : '')
  return {
    status: order?.status ?? 'new',
    received_at_shop: details.received_at_shop ?? false,
    custom_id: details.custom_id ?? '',
    account_name: details.account_name ?? '',
    assigning_seller_name: details.assigning_seller_name ?? '',
    assigning_care_name: details.assigning_care_name ?? '',
    marketer_name: details.marketer_name ?? '',
    tags: details.tags ?? [],
    customer_id: order?.customer_id ?? '',
    recipient: {
      recipient_name: recipient?.recipient_name ?? '',
      recipient_phone: recipient?.recipient_phone ?? '',
      address: recipient?.address ?? '',
      province: recipient?.province ?? '',
      district: recipient?.district ?? '',
      commune: recipient?.commune ?? '',
    },
    note_print: details.note_print ?? '',
    notes: order?.notes ?? '',
    lines: (order?.items ?? []).map((item) => lineOf(item, orderCurrency(order, []))),
    carrier_name: tracking.carrier_name ?? '',
    tracking_code: tracking.tracking_code ?? '',
    label_url: tracking.label_url ?? '',
    packing_note: details.packing_note ?? '',
    package_length_cm: details.package_length_cm ?? 0,
    package_width_cm: details.package_width_cm ?? 0,
    package_height_cm: details.package_height_cm ?? 0,
    warehouse_name: details.warehouse_name ?? '',
    shipment_fee: details.shipment_fee ?? 0,
    shipment_description: details.shipment_description ?? '',
    charge_only_if_returned: details.charge_only_if_returned ?? false,
    estimate_delivery_date: details.estimate_delivery_date?.slice(0, 10) ?? '',
    is_free_shipping: details.is_free_shipping ?? false,
    customer_pay_fee: details.customer_pay_fee ?? true,
    shipping_amount: order?.shipping_amount ?? 0,
    returned_reason: details.returned_reason?.name ?? '',
    discount: order?.discount ?? 0,
    amount_paid: order?.amount_paid ?? 0,
    surchargeText: amountText(details.surcharge),
    taxText: amountText(details.tax),
  }
}

/** Converts a stored order line, or one that is being added. */
export function lineOf(item: OrderItem, currency: string): OrderFormLine {
  const { product_id, variant_id, product_name = '', variant_sku = '', quantity, unit_price, discount = 0 } = item
  const key = `${product_id}-${variant_id}`
  return { key, product_id, variant_id, product_name, variant_sku, currency, quantity, unit_price, discount }
}

/** Converts the value of a number field: empty and negative become 0. NaN is kept, so that the schema can reject it. */
export function amountOf(entered: number | undefined): number {
  return Math.max(0, entered ?? 0)
}

/** Parses an amount that the form keeps as text, such as "150.000" for 150,000 ₫. Invalid text counts as 0. */
export function parseAmount(text: string, currency: string): number {
  return parseMoney(text, currency) || 0
}

/**
 * The currency of all amounts. An existing order keeps its own. A new one takes it from its first line, or else from
 * the `offered` variant.
 */
export function orderCurrency(order: Order | undefined, lines: OrderFormLine[], offered?: string): string {
  const found = order?.currency || lines.find((line) => line.currency)?.currency || offered || 'VND'
  return found.trim().toUpperCase()
}

/** The customer's gender and birthday. The order stores a copy of them. */
export function customerFacts(customerId: string, customer: Customer | undefined, order: Order | undefined) {
  // After a change of the customer, the stored copy belongs to the previous one.
  const stored = order?.customer_id === customerId ? order.retail_details : undefined
  return {
    customer_gender: customer?.gender ?? stored?.customer_gender ?? '',
    customer_date_of_birth: customer?.retail_details?.date_of_birth ?? stored?.customer_date_of_birth ?? '',
  }
}

interface OrderContext {
  currency: string
  /** Undefined until the customer's record is loaded. */
  customer?: Customer
  /** Undefined for a new order. */
  order?: Order
}

export function orderBodyOf(values: OrderFormValues, { currency, customer, order }: OrderContext): OrderBody {
  const notes = values.notes.trim()
  const { recipient, retail_details } = order ?? {}
  return {
    customer_id: values.customer_id,
    recipient: { ...recipient, ...values.recipient },
    items: values.lines.map(({ product_id, variant_id, quantity, unit_price, discount }) => ({
      product_id,
      variant_id,
      quantity: Math.max(1, quantity),
      unit_price: Math.max(0, unit_price),
      discount: Math.max(0, discount),
    })),
    discount: values.discount,
    shipping_amount: values.received_at_shop ? 0 : values.shipping_amount || 0,
    amount_paid: values.amount_paid,
    status: values.status,
    // Omitting an emptied note would keep the stored one.
    ...((notes || order) && { notes }),
    ...(order && { expected_revision: order.revision }),
    retail_details: {
      ...retail_details,
      received_at_shop: values.received_at_shop,
      account_name: values.account_name.trim(),
      custom_id: values.custom_id.trim(),
      assigning_seller_name: values.assigning_seller_name.trim(),
      assigning_care_name: values.assigning_care_name.trim(),
      marketer_name: values.marketer_name.trim(),
      tags: values.tags,
      ...customerFacts(values.customer_id, customer, order),
      note_print: values.note_print.trim(),
      packing_note: values.packing_note.trim(),
      package_length_cm: values.package_length_cm,
      package_width_cm: values.package_width_cm,
      package_height_cm: values.package_height_cm,
      warehouse_name: values.warehouse_name.trim(),
      shipment_fee: values.shipment_fee,
      shipment_description: values.shipment_description.trim(),
      charge_only_if_returned: values.charge_only_if_returned,
      estimate_delivery_date: startOfDay(values.estimate_delivery_date),
      returned_reason: { ...retail_details?.returned_reason, name: values.returned_reason.trim() },
      surcharge: parseAmount(values.surchargeText, currency),
      tax: parseAmount(values.taxText, currency),
      is_free_shipping: values.is_free_shipping,
      customer_pay_fee: !values.is_free_shipping && values.customer_pay_fee,
      tracking_info: {
        ...retail_details?.tracking_info,
        carrier_name: values.carrier_name.trim(),
        tracking_code: values.tracking_code.trim(),
        label_url: values.label_url.trim(),
      },
    },
  }
}

function startOfDay(day: string): string {
  const date = new Date(`${day.trim()}T00:00:00.000Z`)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString()
}
