import { Package } from 'lucide-react'
import type { ReactNode } from 'react'
import { isMissing } from '@/foundation/connection/api-error'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState, type LoadedData } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RecordHeader } from '@/foundation/ui/record-header'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import type { Order } from './use-orders'

interface LoadedOrderProps {
  query: LoadedData<Order> & { isSuccess: boolean }
  /** The heading until the order is there. */
  title: string
  /** Something is typed over the order: that stays in sight, also when somebody deletes the order meanwhile. */
  holdsEdits?: boolean
  children: (order: Order) => ReactNode
}

/** An order, or what stands in its place: while it loads, when that failed, when there is none. */
export function LoadedOrder({ query, title, holdsEdits, children }: LoadedOrderProps) {
  const { t } = useTexts('orders')
  const isGone = isMissing(query.error)
  if (query.data && (holdsEdits || !isGone)) return children(query.data)
  return (
    <div className="flex flex-col gap-5">
      <RecordHeader backTo={ROUTES.ORDERS} backLabel={t('detail.backToList')} name={title} />
      {isGone || query.isSuccess ? (
        <EmptyState icon={Package} title={t('empty.noOrders')} description={t('empty.noSearchResults')} />
      ) : (
        <DataState query={query} skeleton={<TableSkeleton />}>
          {() => null}
        </DataState>
      )}
    </div>
  )
}
