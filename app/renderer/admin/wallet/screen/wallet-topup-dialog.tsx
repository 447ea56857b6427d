import { useState } from 'react'
import { OrderForm } from '@/admin/billing/order-form'
import { PaymentClosedNotice } from '@/admin/billing/payment-closed-notice'
import { PaymentOrderDialog } from '@/admin/billing/payment-order-dialog'
import { type BillingConfig, isPaymentClosed, useBillingConfig } from '@/admin/billing/use-billing-config'
import { useOrdering } from '@/admin/billing/use-ordering'
import { MoneyField } from '@/foundation/form/money-field'
import { formatVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { QuickPicks } from './quick-picks'

const QUICK_PICKS = [50_000, 100_000, 200_000, 500_000, 1_000_000, 2_000_000]

interface WalletTopupDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Called when the money has arrived. */
  onSuccess: () => void
}

/** Asks for an amount and opens the payment dialog. A reopened dialog still shows the previous amount. */
export function WalletTopupDialog({ open, onOpenChange, onSuccess }: WalletTopupDialogProps) {
  const { t } = useTexts('billing')
  const { data: config } = useBillingConfig()
  const minimum = minimumTopup(config)
  const [amount, setAmount] = useState<number | undefined>(100_000)
  const isEnough = amount !== undefined && amount >= minimum
  const { order, isOrdering, error, setError, payment } = useOrdering({
    errorText: t('topup.createFailed'),
    onOrdered: () => onOpenChange(false),
  })
  const tooSmall = t('topup.minError', { min: formatVnd(minimum) })

  function changeAmount(entered: number | undefined) {
    setAmount(entered)
    if (!entered) setError(t('topup.invalidAmount'))
    else setError(entered < minimum ? tooSmall : '')
  }

  return (
    <>
      <TitledDialog
        open={open}
        onOpenChange={onOpenChange}
        saving={isOrdering}
        title={t('topup.title')}
        description={t('topup.description')}
      >
        {isPaymentClosed(config) ? (
          <PaymentClosedNotice>
            <p className="text-foreground">{t('topup.contactAdmin')}</p>
          </PaymentClosedNotice>
        ) : (
          <OrderForm
            error={error}
            label={t('topup.submit')}
            isOrdering={isOrdering}
            disabled={!isEnough}
            onSubmit={() => (isEnough ? order({ type: 'wallet_topup', amount_vnd: amount }) : setError(tooSmall))}
            onCancel={() => onOpenChange(false)}
          >
            <QuickPicks
              amounts={QUICK_PICKS}
              value={amount}
              onChange={(pick) => {
                setAmount(pick)
                setError('')
              }}
            />
            <MoneyField
              label={t('topup.customAmount')}
              hint={t('topup.minNotice', { min: formatVnd(minimum) })}
              unit="VNĐ"
              currency="VND"
              placeholder="100000"
              value={amount}
              onChange={changeAmount}
            />
          </OrderForm>
        )}
      </TitledDialog>
      <PaymentOrderDialog {...payment} config={config} onSuccess={onSuccess} />
    </>
  )
}

function minimumTopup(config: BillingConfig | undefined): number {
  const minimum = config?.minimum_topup_vnd
  return typeof minimum === 'number' && minimum > 0 ? minimum : 10_000
}
