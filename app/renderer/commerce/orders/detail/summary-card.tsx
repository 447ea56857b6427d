import type { ReactNode } from 'react'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { TotalRow, Totals } from '../totals'
import type { Order } from '../use-orders'

/** The totals that the server has calculated. */
export function SummaryCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const { total, amount_paid: paid } = order
  const { is_free_shipping, customer_pay_fee, surcharge = 0, tax = 0 } = order.retail_details ?? {}
  const money = (amount: number) => formatMinorMoney(amount, order.currency)
  let shipping: ReactNode = `+${money(order.shipping_amount)}`
  if (is_free_shipping) shipping = <Badge variant="success">{t('detail.freeShippingBadge')}</Badge>
  else if (customer_pay_fee === false) shipping = <Badge variant="info">{t('detail.shopPaysFeeBadge')}</Badge>

  return (
    <Totals title={t('detail.financialSummary')}>
      <TotalRow label={t('form.subtotal')}>{money(order.subtotal)}</TotalRow>
      <TotalRow label={t('form.orderDiscount')}>-{money(order.discount)}</TotalRow>
      <TotalRow label={t('detail.effectiveShipping')}>{shipping}</TotalRow>
      {surcharge > 0 && <TotalRow label={t('detail.surcharge')}>+{money(surcharge)}</TotalRow>}
      {tax > 0 && <TotalRow label={t('detail.tax')}>+{money(tax)}</TotalRow>}
      <TotalRow label={t('form.totalAmount')} isSum>
        {money(total)}
      </TotalRow>
      <TotalRow label={t('form.amountPaid')}>{money(paid)}</TotalRow>
      {total > paid && (
        <TotalRow label={t('form.balanceDue')} tone="warning">
          {money(total - paid)}
        </TotalRow>
      )}
      {paid > total && (
        <TotalRow label={t('form.changeDue')} tone="success">
          {money(paid - total)}
        </TotalRow>
      )}
    </Totals>
  )
}
