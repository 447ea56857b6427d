import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { preventEnterSubmit } from '@/foundation/form/prevent-enter-submit'
import { useForm } from '@/foundation/form/use-form'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { STICKY_FOOTER } from '@/foundation/ui/sticky-save-bar'
import type { Order, OrderBody } from '../use-orders'
import { CustomerSection } from './customer-section'
import { ItemsSection } from './items-section'
import { orderFormSchema, REQUIRED_FIELDS } from './order-form-schema'
import { type OrderFormValues, orderBodyOf, orderCurrency, orderFormValues } from './order-form-values'
import { liveTotals, PaymentSection } from './payment-section'
import { ShippingSection } from './shipping-section'
import { StaffSection } from './staff-section'
import { useChosenCustomer } from './use-chosen-customer'
import { usePickedProduct } from './use-picked-product'

interface OrderFormProps {
  /** The latest version of the order to edit. Undefined for a new order. */
  order?: Order
  /**
   * The order has reached a final status and can't be changed. The form is then only shown while it has unsaved edits.
   */
  isFinal?: boolean
  /**
   * Saves the order. The callback merges the user's edits into the stored order and returns the request body. Rejects
   * when saving fails, after an error toast.
   */
  onSubmit: (buildBody: (stored?: Order) => OrderBody) => Promise<Order>
  onSaved: (order: Order) => void
}

export function OrderForm({ order, isFinal, onSubmit, onSaved }: OrderFormProps) {
  const { t } = useTexts('orders')
  const navigate = useNavigate()
  const picked = usePickedProduct()
  const form = useForm<OrderFormValues>(orderFormSchema(order, picked.hasPendingLine), orderFormValues(order))
  const [lineError, setLineError] = useState('')
  const currency = orderCurrency(order, form.values.lines, picked.product?.variants[0]?.currency)
  const chosen = useChosenCustomer(form, order)
  const { totals, money } = liveTotals({ form, currency })
  const missing = REQUIRED_FIELDS.map(form.getError).find(Boolean)

  function submit(_: OrderFormValues, merge: (stored: OrderFormValues) => OrderFormValues) {
    setLineError('')
    return onSubmit((stored) =>
      orderBodyOf(merge(orderFormValues(stored)), { currency, customer: chosen.customer, order: stored }),
    )
  }

  if (isFinal && !form.isDirty) return null
  return (
    <Form
      form={form}
      whileSaving={order && 'editable'}
      onSubmit={submit}
      onSaved={onSaved}
      className="flex min-w-0 flex-col gap-5"
    >
      {(missing || lineError) && <Alert variant="destructive">{missing || lineError}</Alert>}
      <fieldset className="contents" onKeyDown={preventEnterSubmit}>
        <StaffSection form={form} currency={currency} />
        <CustomerSection form={form} currency={currency} chosen={chosen} order={order} />
        <ItemsSection
          form={form}
          currency={currency}
          picked={picked}
          error={lineError}
          onError={setLineError}
          isCurrencyFixed={!!order}
        />
        <ShippingSection form={form} currency={currency} />
        <PaymentSection form={form} currency={currency} />
      </fieldset>
      <div data-pinned="bottom" className={cn(STICKY_FOOTER, 'flex flex-wrap items-center gap-2')}>
        {form.changedByOthers && !form.isSaving && (
          <Alert tone="warning" icon={<CircleAlert />} className="w-full">
            {t(isFinal ? 'detail.terminalNotice' : 'messages.changedMeanwhile')}
          </Alert>
        )}
        <EditedWhileSavingNotice />
        <p className="flex flex-1 flex-wrap items-baseline gap-x-2">
          <span className="text-muted-foreground text-sm">{t('form.totalAmount')}</span>
          <strong className="font-semibold text-base tabular-nums">{money(totals.total)}</strong>
        </p>
        <div className="ml-auto flex gap-2">
          <Button type="button" variant="outline" disabled={form.isSaving} onClick={() => navigate(ROUTES.ORDERS)}>
            {t('form.cancel')}
          </Button>
          <Button
            type="submit"
            loading={form.isSaving}
            onClick={() =>
              picked.hasPendingLine && setLineError(t('messages.lineWaiting', { name: picked.choice?.name }))
            }
          >
            {form.isSaving ? t('common:saving') : t(order ? 'form.submitSave' : 'form.submitCreate')}
          </Button>
        </div>
      </div>
    </Form>
  )
}
