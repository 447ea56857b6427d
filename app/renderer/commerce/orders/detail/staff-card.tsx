import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Fact, Facts, FactsCard } from '@/foundation/ui/facts'
import type { Order } from '../use-orders'

export function StaffCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const details = order.retail_details ?? {}
  return (
    <FactsCard title={t('detail.staffAndSource')}>
      <Facts>
        <Fact label={t('detail.salesMode')}>
          {t(details.received_at_shop ? 'detail.salesModeInStore' : 'detail.salesModeOnline')}
        </Fact>
        <Fact label={t('detail.source')}>{details.account_name}</Fact>
        <Fact label={t('detail.customCode')}>{details.custom_id}</Fact>
        <Fact label={t('detail.sellerStaff')}>{details.assigning_seller_name}</Fact>
        <Fact label={t('detail.careStaff')}>{details.assigning_care_name}</Fact>
        <Fact label={t('detail.marketer')}>{details.marketer_name}</Fact>
        <Fact label={t('detail.packingNote')}>{details.packing_note}</Fact>
      </Facts>
      {!!details.tags?.length && (
        <dl>
          <Fact label={t('table.tags')}>
            <span className="mt-1 flex flex-wrap gap-1">
              {[...new Set(details.tags)].map((tag) => (
                <Badge key={tag} variant="outline">
                  {tag}
                </Badge>
              ))}
            </span>
          </Fact>
        </dl>
      )}
    </FactsCard>
  )
}
