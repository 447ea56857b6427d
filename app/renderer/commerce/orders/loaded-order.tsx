import { Package } from 'lucide-react'
import type { ReactNode } from 'react'
import { isNotFound } from '@/foundation/connection/api-error'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState, type LoadedData } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RecordHeader } from '@/foundation/ui/record-header'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import type { Order } from './use-orders'

interface LoadedOrderProps {
  query: LoadedData<Order> & { isSuccess: boolean }
  /** The heading until the order is loaded. */
  title: string
  /**
   * For a screen that edits the order: it stays visible when another user deletes the order, so that no input is lost.
   */
  isEditing?: boolean
  children: (order: Order) => ReactNode
}

/** Renders an order, or a loading, error or "not found" state in its place. */
export function LoadedOrder({ query, title, isEditing, children }: LoadedOrderProps) {
  const { t } = useTexts('orders')
  const isGone = isNotFound(query.error)
  if (query.data && (isEditing || !isGone)) return children(query.data)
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
