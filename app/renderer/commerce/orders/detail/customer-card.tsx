import { ExternalLink } from 'lucide-react'
import { customerPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { FactsCard } from '@/foundation/ui/facts'
import { IconLink } from '@/foundation/ui/icon-button'
import { formatRecipientAddress } from '../order-labels'
import { useGenderText } from '../use-gender-text'
import type { Order } from '../use-orders'

export function CustomerCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const genderOf = useGenderText()
  const { customer, customer_id: id, recipient } = order
  const details = order.retail_details ?? {}
  return (
    <FactsCard title={t('detail.customerInfo')}>
      <div className="grid gap-x-6 gap-y-4 sm:grid-cols-2">
        <div className="min-w-0 text-sm">
          <h4 className="text-muted-foreground text-xs">{t('table.customer')}</h4>
          <p className="flex items-center gap-1 font-medium">
            <span className="wrap-anywhere">{customer?.display_name || id || '-'}</span>
            {id && (
              <IconLink size="icon-xs" label={t('detail.customerInfo')} to={customerPath(id)}>
                <ExternalLink />
              </IconLink>
            )}
          </p>
          {customer?.phone && <p className="tabular-nums">{customer.phone}</p>}
          {customer?.email && <p className="wrap-anywhere">{customer.email}</p>}
          <p className="mt-1 text-muted-foreground">
            {t('detail.customerGender')}: {genderOf(details.customer_gender)}
          </p>
          <p className="text-muted-foreground">
            {t('detail.customerDateOfBirth')}: {details.customer_date_of_birth || '-'}
          </p>
        </div>
        <div className="min-w-0 text-sm">
          <h4 className="text-muted-foreground text-xs">{t('detail.deliveryInfo')}</h4>
          <p className="wrap-anywhere font-medium">{recipient?.recipient_name || '-'}</p>
          {recipient?.recipient_phone && <p className="tabular-nums">{recipient.recipient_phone}</p>}
          <p className="wrap-anywhere">{formatRecipientAddress(recipient) || '-'}</p>
        </div>
      </div>
    </FactsCard>
  )
}
