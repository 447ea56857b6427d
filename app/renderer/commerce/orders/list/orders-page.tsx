import { Package, Plus } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { DeleteOrderDialog } from '../delete-order-dialog'
import { ORDER_STATUSES, type OrderStatus } from '../order-status'
import { type Order, useOrders } from '../use-orders'
import { OrderTable } from './order-table'

export function OrdersPage() {
  const { t } = useTexts('orders')
  const [status, setStatus] = useState<OrderStatus | ''>('')
  const { query, pagination } = useOrders(status)
  const deletion = useDialog<Order>()
  // The latest version of the order. After a conflict the list is refetched, and the next try needs the new revision.
  const orderToDelete = query.data?.items.find(({ id }) => id === deletion.subject?.id) ?? deletion.subject
  const createLink = (
    <Link to={ROUTES.ORDER_CREATE} className={buttonClasses()}>
      <Plus />
      {t('createOrder')}
    </Link>
  )

  return (
    <div className="flex flex-col gap-5">
      <PageHeader title={t('title')} description={t('subtitle')} actions={createLink} />
      <FilterBar>
        <FilterSelect
          label={t('filters.status')}
          allLabel={t('filters.allStatuses')}
          value={status}
          onChange={setStatus}
          choices={ORDER_STATUSES.map((value) => ({ value, label: t(`statuses.${value}`) }))}
        />
      </FilterBar>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={6} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={Package}
            title={t('empty.noOrders')}
            description={t(status ? 'empty.noSearchResults' : 'empty.noOrdersDesc')}
            onClear={status !== '' && (() => setStatus(''))}
            action={createLink}
          />
        }
      >
        {({ items }) => <OrderTable orders={items} onDelete={deletion.open} />}
      </DataState>
      <Pagination {...pagination} hidden={pagination.totalPages === 1} />
      {orderToDelete && <DeleteOrderDialog {...deletion.dialog} order={orderToDelete} />}
    </div>
  )
}
