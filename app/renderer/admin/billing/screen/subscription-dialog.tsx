import { formatVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { OrderForm } from '../order-form'
import { PaymentClosedNotice } from '../payment-closed-notice'
import type { BillingPeriod } from '../payment-order'
import { PaymentOrderDialog } from '../payment-order-dialog'
import { planPrice } from '../plan-price'
import { isPaymentClosed, useBillingConfig } from '../use-billing-config'
import type { BillingPlan } from '../use-billing-plans'
import { useOrdering } from '../use-ordering'

interface SubscriptionDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  plan: BillingPlan
  period: BillingPeriod
  /** Called when the order has been paid. */
  onSuccess: () => void
}

/** Orders a plan for the current workspace. */
export function SubscriptionDialog({ open, onOpenChange, plan, period, onSuccess }: SubscriptionDialogProps) {
  const { t } = useTexts('billing')
  const { data: config } = useBillingConfig()
  const { order, isOrdering, error, payment } = useOrdering({
    errorText: t('subscription.createFailed'),
    onOrdered: () => onOpenChange(false),
  })
  const rows = [
    [t('subscription.plan'), plan.name],
    [t('subscription.period'), t(period === 'yearly' ? 'period.yearlyLabel' : 'period.monthlyLabel')],
    [t('subscription.total'), formatVnd(planPrice(plan, period))],
  ]
  return (
    <>
      <TitledDialog
        open={open}
        onOpenChange={onOpenChange}
        saving={isOrdering}
        title={t('subscription.dialogTitle', { planName: plan.name })}
        description={t('subscription.dialogDesc')}
      >
        {isPaymentClosed(config) ? (
          <PaymentClosedNotice />
        ) : (
          <OrderForm
            error={error}
            label={t('subscription.proceedPayment')}
            isOrdering={isOrdering}
            onSubmit={() => order({ type: 'subscription', plan_code: plan.code, period })}
            onCancel={() => onOpenChange(false)}
          >
            <dl className="flex flex-col gap-2 rounded-lg border border-border p-4 text-sm">
              {rows.map(([label, value]) => (
                <div key={label} className="flex justify-between gap-4 last:font-semibold">
                  <dt>{label}:</dt>
                  <dd className="text-right tabular-nums">{value}</dd>
                </div>
              ))}
            </dl>
            <p className="text-muted-foreground text-sm">{t('subscription.guaranteeNotice')}</p>
          </OrderForm>
        )}
      </TitledDialog>
      <PaymentOrderDialog {...payment} config={config} onSuccess={onSuccess} />
    </>
  )
}
