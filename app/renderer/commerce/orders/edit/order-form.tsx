import { useState } from 'react'
import { useNavigate } from 'react-router'
import { Form } from '@/foundation/form/form'
import { type Form as FormState, useForm } from '@/foundation/form/use-form'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import type { Order, OrderBody } from '../use-orders'
import { CustomerSection } from './customer-section'
import { ItemsSection } from './items-section'
import { type OrderFormValues, orderBodyOf, orderCurrency, orderFormValues, problemOf } from './order-form-values'
import { PaymentSection } from './payment-section'
import { ShippingSection } from './shipping-section'
import { StaffSection } from './staff-section'
import { useChosenCustomer } from './use-chosen-customer'
import { usePickedProduct } from './use-picked-product'

export interface OrderSectionProps {
  form: FormState<OrderFormValues>
  /** Of every amount in the form. */
  currency: string
}

interface OrderFormProps {
  /** The order to edit, read once. */
  initialOrder?: Order
  /** Rejects when nothing was saved; whoever sends it has told why. */
  onSubmit: (body: OrderBody) => Promise<Order>
  onSaved: (order: Order) => void
}

export function OrderForm({ initialOrder, onSubmit, onSaved }: OrderFormProps) {
  const { t } = useTexts('orders', 'common')
  const navigate = useNavigate()
  const [order] = useState(initialOrder)
  const form = useForm<OrderFormValues>(undefined, orderFormValues(order))
  const picked = usePickedProduct()
  const [problem, setProblem] = useState('')
  const currency = orderCurrency(order, form.values.lines, picked.product?.variants[0]?.currency)
  const chosen = useChosenCustomer(form, order)

  async function submit(values: OrderFormValues) {
    const missing = problemOf(values)
    setProblem(missing ? t(`messages.${missing}`) : '')
    if (missing) throw new Error(missing)
    return onSubmit(orderBodyOf(values, { currency, customer: chosen.customer, order }))
  }

  return (
    <Form form={form} onSubmit={submit} onSaved={onSaved} className="flex min-w-0 flex-col gap-5">
      {problem && (
        <Alert key={form.submitCount} variant="destructive" ref={bringIntoView}>
          {problem}
        </Alert>
      )}
      <fieldset disabled={form.isSaving} className="contents">
        <StaffSection form={form} currency={currency} />
        <CustomerSection form={form} currency={currency} chosen={chosen} order={order} />
        <ItemsSection
          form={form}
          currency={currency}
          picked={picked}
          onProblem={setProblem}
          isCurrencyFixed={!!order}
        />
        <ShippingSection form={form} currency={currency} />
        <PaymentSection form={form} currency={currency} />
        <div className="flex flex-wrap justify-end gap-2">
          <Button type="button" variant="outline" onClick={() => navigate(ROUTES.ORDERS)}>
            {t('form.cancel')}
          </Button>
          <Button type="submit" waits={form.isSaving}>
            {form.isSaving ? t('common:saving') : t(order ? 'form.submitSave' : 'form.submitCreate')}
          </Button>
        </div>
      </fieldset>
    </Form>
  )
}

/** The form is longer than the window, and whoever presses its last button looks at its end. */
function bringIntoView(element: HTMLElement | null) {
  element?.scrollIntoView({ block: 'center' })
}
