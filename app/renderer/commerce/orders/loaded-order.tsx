import type { ReactNode } from 'react'
import { ApiError } from '@/foundation/connection/api-error'
import { DataState } from '@/foundation/ui/data-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { MissingOrder } from './missing-order'
import { type Order, useOrder } from './use-orders'

interface LoadedOrderProps {
  id: string
  /** The heading until the order is there. */
  title: string
  children: (order: Order) => ReactNode
}

/** An order by its id, or what stands in its place: while it loads, when that failed, when there is none. */
export function LoadedOrder({ id, title, children }: LoadedOrderProps) {
  const query = useOrder(id)
  if (query.data) return children(query.data)
  const isMissing = query.isSuccess || (query.error instanceof ApiError && query.error.code === 'NOT_FOUND')
  return (
    <div className="flex flex-col gap-5">
      <PageHeader title={title} />
      {isMissing ? (
        <MissingOrder />
      ) : (
        <DataState query={query} skeleton={<TableSkeleton />}>
          {() => null}
        </DataState>
      )}
    </div>
  )
}
