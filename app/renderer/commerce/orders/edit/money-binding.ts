import type { FieldBinding, UseFormReturn } from '@/foundation/form/use-form'
import { amountOf, type OrderFormValues } from './order-form-values'

type Amount = 'shipment_fee' | 'shipping_amount' | 'discount' | 'amount_paid'

/** Binds a money field to an amount that is 0 while the field is empty. */
export function moneyField(form: UseFormReturn<OrderFormValues>, name: Amount): FieldBinding<number | undefined> {
  return { ...form.field(name), onChange: (entered) => form.setValue(name, amountOf(entered)) }
}
