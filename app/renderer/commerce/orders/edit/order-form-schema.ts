import { z } from 'zod'
import { readMoney } from '@/foundation/format/minor-money'
import { type FullTextKey, translator } from '@/foundation/texts/translator'
import type { Order } from '../use-orders'
import { type OrderFormValues, orderCurrency } from './order-form-values'

/** What every order needs, in the order in which the form asks for it. */
export const NEEDED_FIELDS = [
  'customer_id',
  'recipient.recipient_name',
  'recipient.recipient_phone',
  'recipient.address',
  'lines',
] as const

/** Beside what is needed, every amount must be readable: a slip may not count as 0. */
export function orderFormSchema(order: Order | undefined) {
  return z.custom<OrderFormValues>().superRefine((values, context) => {
    const check = (isRight: unknown, path: string, text: FullTextKey) =>
      isRight || context.addIssue({ code: 'custom', path: path.split('.'), message: translator.t(text) })
    const { customer_id, recipient, lines } = values

    check(customer_id, 'customer_id', 'orders:messages.customerRequired')
    check(recipient.recipient_name.trim(), 'recipient.recipient_name', 'orders:messages.recipientNameRequired')
    check(recipient.recipient_phone.trim(), 'recipient.recipient_phone', 'orders:messages.recipientPhoneRequired')
    check(recipient.address.trim(), 'recipient.address', 'orders:messages.addressRequired')
    check(lines.length > 0, 'lines', 'orders:messages.itemsRequired')

    for (const path of unreadableAmounts(values, orderCurrency(order, lines)))
      check(false, path, 'common:invalid.amount')
  })
}

/** The fields whose text is no amount. */
export function unreadableAmounts(values: OrderFormValues, currency: string): string[] {
  const { lines, shipment_fee, shipping_amount, discount, amount_paid } = values
  const amounts = {
    ...Object.fromEntries(lines.map((line, index) => [`lines.${index}.unit_price`, line.unit_price])),
    ...Object.fromEntries(lines.map((line, index) => [`lines.${index}.discount`, line.discount])),
    shipment_fee,
    // Free shipping locks the field.
    shipping_amount: values.is_free_shipping ? 0 : shipping_amount,
    discount,
    amount_paid,
    surchargeText: readMoney(values.surchargeText, currency),
    taxText: readMoney(values.taxText, currency),
  }
  return Object.entries(amounts).flatMap(([path, amount]) => (Number.isNaN(amount) ? path : []))
}
