import type { ReactNode } from 'react'
import { formatVnd } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import type { PaymentOrder } from '../payment-order'
import type { BillingConfig } from '../use-billing-config'

/** The bank details, for users who enter the transfer by hand. */
export function TransferDetails({ order, config = {} }: { order: PaymentOrder; config?: BillingConfig }) {
  const { t } = useTexts('billing')
  const { bank_name: bank, bank_account: account, account_name: holder } = config
  return (
    <dl className="flex min-w-0 flex-col gap-2.5 text-sm">
      {bank && <Detail label={t('paymentModal.bank')}>{bank}</Detail>}
      {account && (
        <Detail label={t('paymentModal.accountNumber')} copied={account} copyLabel="Copy account number">
          <span className="font-mono">{account}</span>
        </Detail>
      )}
      {holder && (
        <Detail label={t('paymentModal.accountName')}>
          <span className="uppercase">{holder}</span>
        </Detail>
      )}
      <Detail label={t('paymentModal.amount')} copied={String(order.amount_vnd)} copyLabel="Copy amount">
        <strong className="font-semibold">{formatVnd(order.amount_vnd)}</strong>
      </Detail>
      <Detail label={t('paymentModal.code')} copied={order.code} copyLabel="Copy transfer content code">
        <strong className="rounded-sm bg-brand-muted px-1.5 py-0.5 font-mono font-semibold text-brand">
          {order.code}
        </strong>
        <span className="mt-1.5 block text-warning text-xs">* {t('paymentModal.codeWarning')}</span>
      </Detail>
    </dl>
  )
}

interface DetailProps {
  label: string
  /** The text that the copy button copies. */
  copied?: string
  copyLabel?: string
  children: ReactNode
}

function Detail({ label, copied, copyLabel, children }: DetailProps) {
  return (
    <div>
      <dt className="text-muted-foreground text-xs">{label}:</dt>
      <dd className="flex items-start justify-between gap-3">
        <span className="wrap-anywhere min-w-0">{children}</span>
        {copied && <CopyButton size="icon-xs" value={copied} label={copyLabel} />}
      </dd>
    </div>
  )
}
