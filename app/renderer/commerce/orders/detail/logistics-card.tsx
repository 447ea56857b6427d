import { ExternalLink } from 'lucide-react'
import { toTimestamp } from '@/foundation/format/dates'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { isHttpUrl } from '@/foundation/format/parse-url'
import { useTexts } from '@/foundation/texts/use-texts'
import { Fact, Facts, FactsCard } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import type { Order } from '../use-orders'

export function LogisticsCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const details = order.retail_details ?? {}
  const tracking = details.tracking_info ?? {}
  const size = [details.package_length_cm, details.package_width_cm, details.package_height_cm]
  const isPacked = size.some((measure) => measure)
  const isSent = tracking.carrier_name || details.warehouse_name || details.shipment_fee || isPacked
  if (details.received_at_shop && !isSent) return null

  return (
    <FactsCard title={t('detail.shippingInfo')}>
      <Facts className="xl:grid-cols-1">
        <Fact label={t('detail.warehouseName')}>{details.warehouse_name}</Fact>
        <Fact label={t('detail.packageSize')}>{`${size.map((measure) => measure ?? 0).join(' × ')} cm`}</Fact>
        <Fact label={t('detail.shipmentFee')}>
          {details.shipment_fee ? formatMinorMoney(details.shipment_fee, order.currency) : '-'}
          {details.shipment_description && (
            <span className="block text-muted-foreground text-xs">{details.shipment_description}</span>
          )}
          {details.charge_only_if_returned && <span className="block">{t('detail.chargeOnlyIfReturned')}</span>}
        </Fact>
        <Fact label={t('detail.shippingCarrier')}>{tracking.carrier_name}</Fact>
        <Fact label={t('detail.trackingCode')}>
          {tracking.tracking_code ? <code className="font-mono">{tracking.tracking_code}</code> : '-'}
          {/* The URL was entered by a user or sent by another system. */}
          {isHttpUrl(tracking.label_url) && (
            <a
              href={tracking.label_url}
              target="_blank"
              rel="noopener noreferrer"
              className="flex w-fit items-center gap-1 text-brand text-sm hover:underline [&_svg]:size-3.5"
            >
              {t('detail.openLabel')}
              <ExternalLink aria-hidden />
            </a>
          )}
        </Fact>
        {toTimestamp(details.estimate_delivery_date) !== undefined && (
          <Fact label={t('detail.expectedDelivery')}>
            {/* Stored as midnight UTC. In the user's time zone that could be the previous day. */}
            <LocalTime date={details.estimate_delivery_date} form="day" zone="UTC" hint="day" />
          </Fact>
        )}
        {details.returned_reason?.name && (
          <Fact label={t('detail.returnedReason')}>
            <span className="text-danger">{details.returned_reason.name}</span>
          </Fact>
        )}
      </Facts>
    </FactsCard>
  )
}
