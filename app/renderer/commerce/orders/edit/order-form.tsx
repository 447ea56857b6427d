import { CircleAlert } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { Form } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import type { Order, OrderBody } from '../use-orders'
import { CustomerSection } from './customer-section'
import { ItemsSection } from './items-section'
import { NEEDED_FIELDS, orderFormSchema } from './order-form-schema'
import { type OrderFormValues, orderBodyOf, orderCurrency, orderFormValues } from './order-form-values'
import { PaymentSection } from './payment-section'
import { ShippingSection } from './shipping-section'
import { StaffSection } from './staff-section'
import { useChosenCustomer } from './use-chosen-customer'
import { usePickedProduct } from './use-picked-product'

interface OrderFormProps {
  /** The order to edit. The form is filled from it once. */
  initialOrder?: Order
  /** How the edited order is by now. */
  readAgain?: () => Promise<Order | undefined>
  /** Rejects when nothing was saved; whoever sends it has told why. */
  onSubmit: (body: OrderBody) => Promise<Order>
  onSaved: (order: Order) => void
}

export function OrderForm({ initialOrder, readAgain, onSubmit, onSaved }: OrderFormProps) {
  const { t } = useTexts('orders', 'common')
  const navigate = useNavigate()
  const [order, setOrder] = useState(initialOrder)
  const [isChanged, setChanged] = useState(false)
  const form = useForm<OrderFormValues>(orderFormSchema(order), orderFormValues(order))
  const picked = usePickedProduct()
  const [refusedLine, setRefusedLine] = useState('')
  const currency = orderCurrency(order, form.values.lines, picked.product?.variants[0]?.currency)
  const chosen = useChosenCustomer(form, order)
  const missing = NEEDED_FIELDS.map(form.errorOf).find(Boolean)

  async function submit(values: OrderFormValues) {
    setRefusedLine('')
    return onSubmit(orderBodyOf(values, { currency, customer: chosen.customer, order })).catch(async (failure) => {
      const now = await readAgain?.()
      if (now && now.revision !== order?.revision) {
        // The next try goes out over what somebody else saved, and undoes none of it.
        form.rebase(orderFormValues(now))
        setOrder(now)
        setChanged(true)
      }
      throw failure
    })
  }

  return (
    <Form form={form} onSubmit={submit} onSaved={onSaved} className="flex min-w-0 flex-col gap-5">
      {(missing || refusedLine) && <Alert variant="destructive">{missing || refusedLine}</Alert>}
      <fieldset disabled={form.isSaving} className="contents" onKeyDown={keepFromSending}>
        <StaffSection form={form} currency={currency} />
        <CustomerSection form={form} currency={currency} chosen={chosen} order={order} />
        <ItemsSection
          form={form}
          currency={currency}
          picked={picked}
          refusal={refusedLine}
          onRefuse={setRefusedLine}
          isCurrencyFixed={!!order}
        />
        <ShippingSection form={form} currency={currency} />
        <PaymentSection form={form} currency={currency} />
      </fieldset>
      {isChanged && (
        <Alert tone="warning" icon={<CircleAlert />}>
          {t('messages.changedMeanwhile')}
        </Alert>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={() => navigate(ROUTES.ORDERS)}>
          {t('form.cancel')}
        </Button>
        <Button type="submit" waits={form.isSaving}>
          {form.isSaving ? t('common:saving') : t(order ? 'form.submitSave' : 'form.submitCreate')}
        </Button>
      </div>
    </Form>
  )
}

/** Enter ends an entry in a form this long. Only its button sends the order. */
function keepFromSending(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault()
}
