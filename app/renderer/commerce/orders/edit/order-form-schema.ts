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

    const checkAmount = (amount: number | undefined, path: string) =>
      check(!Number.isNaN(amount), path, 'common:invalid.amount')
    for (const [index, { unit_price, discount }] of lines.entries()) {
      checkAmount(unit_price, `lines.${index}.unit_price`)
      checkAmount(discount, `lines.${index}.discount`)
    }
    for (const name of ['shipment_fee', 'discount', 'amount_paid'] as const) checkAmount(values[name], name)
    // Free shipping locks the field.
    if (!values.is_free_shipping) checkAmount(values.shipping_amount, 'shipping_amount')
    const currency = orderCurrency(order, lines)
    for (const name of ['surchargeText', 'taxText'] as const) checkAmount(readMoney(values[name], currency), name)
  })
}
