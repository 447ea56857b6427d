import type { ReactNode } from 'react'
import { MoneyField, TypedMoneyField } from '@/foundation/form/money-field'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { computeOrderTotals } from '../order-totals'
import { TotalRow, Totals } from '../totals'
import { FormSection } from './form-section'
import { moneyField } from './money-binding'
import { invalidNumbers } from './order-form-schema'
import { type OrderSectionProps, parseAmount } from './order-form-values'

/** Discount, surcharge, tax and the paid amount, with the resulting totals. */
export function PaymentSection({ form, currency }: OrderSectionProps) {
  const { t } = useTexts('orders')
  const invalidFields = invalidNumbers(form.values, currency)
  const addition = (name: 'surchargeText' | 'taxText') => ({
    ...form.field(name),
    currency,
    error: invalidFields.includes(name) ? t('common:invalid.tooSmall', { minimum: 0 }) : undefined,
  })
  return (
    <FormSection title={t('form.financialSection')}>
      <div className="grid items-start gap-6 lg:grid-cols-2">
        <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
          <MoneyField {...moneyField(form, 'discount')} currency={currency} label={t('form.orderDiscount')} />
          <TypedMoneyField {...addition('surchargeText')} label={t('form.surcharge')} />
          <TypedMoneyField {...addition('taxText')} label={t('form.tax')} />
          <MoneyField {...moneyField(form, 'amount_paid')} currency={currency} label={t('form.amountPaid')} />
        </div>
        <LiveTotals form={form} currency={currency} />
      </div>
    </FormSection>
  )
}

/**
 * The totals of the current form values. `money` formats them, or returns "…" while a number in the form is invalid.
 */
export function liveTotals({ form, currency }: OrderSectionProps) {
  const { values } = form
  const totals = computeOrderTotals({
    lines: values.lines,
    discount: values.discount,
    shippingAmount: values.received_at_shop ? 0 : values.shipping_amount,
    amountPaid: values.amount_paid,
    is_free_shipping: values.is_free_shipping,
    customer_pay_fee: values.customer_pay_fee,
    surcharge: parseAmount(values.surchargeText, currency),
    tax: parseAmount(values.taxText, currency),
  })
  // The staff may tell a customer the total, so an incomplete one must not be shown.
  const isKnown = invalidNumbers(values, currency).length === 0
  const money = (amount: number) => (isKnown ? formatMinorMoney(amount, currency) : '…')
  return { totals, money }
}

function LiveTotals({ form, currency }: OrderSectionProps) {
  const { t } = useTexts('orders')
  const { values } = form
  const { totals, money } = liveTotals({ form, currency })
  let shipping: ReactNode = money(totals.shippingAmount)
  if (values.is_free_shipping) shipping = <Badge variant="success">{t('form.freeShipping')}</Badge>
  else if (!values.customer_pay_fee) shipping = <Badge variant="info">{t('form.shopPay')}</Badge>

  return (
    <Totals title={t('detail.financialSummary')}>
      <TotalRow label={t('form.subtotal')}>{money(totals.subtotal)}</TotalRow>
      <TotalRow label={t('form.orderDiscount')}>-{money(totals.discount)}</TotalRow>
      {!values.received_at_shop && <TotalRow label={t('form.shippingAmount')}>{shipping}</TotalRow>}
      {totals.surcharge > 0 && <TotalRow label={t('form.surcharge')}>+{money(totals.surcharge)}</TotalRow>}
      {totals.tax > 0 && <TotalRow label={t('form.tax')}>+{money(totals.tax)}</TotalRow>}
      <TotalRow label={t('form.totalAmount')} isSum>
        {money(totals.total)}
      </TotalRow>
      <TotalRow label={t('form.amountPaid')}>{money(totals.amountPaid)}</TotalRow>
      <TotalRow
        label={t(totals.balance >= 0 ? 'form.balanceDue' : 'form.changeDue')}
        tone={totals.balance > 0 ? 'warning' : 'success'}
      >
        {money(Math.abs(totals.balance))}
      </TotalRow>
    </Totals>
  )
}
