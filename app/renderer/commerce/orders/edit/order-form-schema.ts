import { z } from 'zod'
import { parseMoney } from '@/foundation/format/minor-money'
import { type FullTextKey, translator } from '@/foundation/texts/translator'
import type { Order } from '../use-orders'
import { type OrderFormValues, orderCurrency } from './order-form-values'

/** The required fields, in the order of the form. */
export const REQUIRED_FIELDS = [
  'customer_id',
  'recipient.recipient_name',
  'recipient.recipient_phone',
  'recipient.address',
  'lines',
] as const

/** Checks the required fields and all numbers: a typing error must not be saved as 0. */
export function orderFormSchema(order: Order | undefined, hasPendingLine: boolean) {
  return z.custom<OrderFormValues>().superRefine((values, context) => {
    const check = (isRight: unknown, path: string, text: FullTextKey) =>
      isRight || context.addIssue({ code: 'custom', path: path.split('.'), message: translator.t(text) })
    const { customer_id, recipient, lines } = values

    check(customer_id, 'customer_id', 'orders:messages.customerRequired')
    check(recipient.recipient_name.trim(), 'recipient.recipient_name', 'orders:messages.recipientNameRequired')
    check(recipient.recipient_phone.trim(), 'recipient.recipient_phone', 'orders:messages.recipientPhoneRequired')
    check(recipient.address.trim(), 'recipient.address', 'orders:messages.addressRequired')
    check(lines.length > 0 || hasPendingLine, 'lines', 'orders:messages.itemsRequired')
    // Only blocks saving: the variant picker shows the error message.
    if (hasPendingLine) context.addIssue({ code: 'custom' })

    // Fields with unreadable text show an error message of their own.
    const message = translator.t('common:invalid.tooSmall', { minimum: 0 })
    for (const path of invalidNumbers(values, orderCurrency(order, lines)))
      context.addIssue({ code: 'custom', path: path.split('.'), message })
  })
}

/** The paths of the fields that contain an invalid or negative number. */
export function invalidNumbers(values: OrderFormValues, currency: string): string[] {
  const { lines, shipment_fee, shipping_amount, discount, amount_paid } = values
  const numbers = {
    ...Object.fromEntries(
      lines.flatMap((line, index) =>
        (['quantity', 'unit_price', 'discount'] as const).map((name) => [`lines.${index}.${name}`, line[name]]),
      ),
    ),
    package_length_cm: values.package_length_cm,
    package_width_cm: values.package_width_cm,
    package_height_cm: values.package_height_cm,
    shipment_fee,
    // Free shipping disables the field, so the user couldn't correct it.
    shipping_amount: values.is_free_shipping ? 0 : shipping_amount,
    discount,
    amount_paid,
    surchargeText: parseMoney(values.surchargeText, currency) ?? 0,
    taxText: parseMoney(values.taxText, currency) ?? 0,
  }
  return Object.entries(numbers).flatMap(([path, value]) => (value >= 0 ? [] : path))
}
