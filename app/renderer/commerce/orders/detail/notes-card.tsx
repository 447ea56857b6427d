import { useTexts } from '@/foundation/texts/use-texts'
import { Fact, FactsCard } from '@/foundation/ui/facts'
import type { Order } from '../use-orders'

export function NotesCard({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const printed = order.retail_details?.note_print
  if (!printed && !order.notes) return null
  return (
    <FactsCard title={t('detail.notesSection')}>
      <dl className="flex flex-col gap-3 whitespace-pre-wrap">
        {printed && <Fact label={t('detail.notePrint')}>{printed}</Fact>}
        {order.notes && <Fact label={t('detail.internalNote')}>{order.notes}</Fact>}
      </dl>
    </FactsCard>
  )
}
