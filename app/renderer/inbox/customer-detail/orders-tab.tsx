import type { UseQueryResult } from '@tanstack/react-query'
import { ReceiptText } from 'lucide-react'
import { Link } from 'react-router'
import { OrderStatusBadge } from '@/commerce/orders/order-status-badge'
import { formatPlainMoney } from '@/foundation/format/minor-money'
import { orderPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { buttonClasses } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FactsCard } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { StatCard } from '@/foundation/ui/stat-card'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { formatAddressLine } from '@/inbox/customers/customer-texts'
import type { Customer } from '@/inbox/customers/use-customers'
import type { CustomerOrder, CustomerOrders } from './use-customer'

interface OrdersTabProps {
  query: UseQueryResult<CustomerOrders>
  customer: Customer
}

/** The customer's orders and shipping addresses. */
export function OrdersTab({ query, customer }: OrdersTabProps) {
  const { t } = useTexts('customers')
  const { orders = [], summary } = query.data ?? {}
  const totals = Object.entries(summary?.totals_by_currency ?? {})
  return (
    <div className="flex flex-col gap-4">
      {query.data && (
        <div className="grid gap-4 sm:grid-cols-3">
          <StatCard
            label={t('orders.count')}
            value={summary?.order_count ?? orders.length}
            sub={t('ordersDesc.recorded')}
          />
          <StatCard
            label={t('orders.totalSpent')}
            value={totals.map(([currency, amount]) => amountOf(amount, currency)).join(', ') || '0 VND'}
            sub={t('ordersDesc.totalSpent')}
          />
          <StatCard
            label={t('orders.lastOrder')}
            value={<LocalTime date={summary?.last_order_at} form="words" none={t('orders.noOrders')} />}
            sub={t('ordersDesc.lastOrder')}
          />
        </div>
      )}
      <section aria-label={t('orders.title')} className="flex flex-col gap-2.5">
        <h2 className="font-semibold text-base">
          {t('orders.title')} ({orders.length})
        </h2>
        <DataState
          query={query}
          skeleton={<TableSkeleton rows={4} />}
          isEmpty={() => orders.length === 0}
          empty={
            <EmptyState icon={ReceiptText} title={t('orders.emptyTitle')} description={t('orders.emptyDescription')} />
          }
        >
          {() => <OrderTable orders={orders} />}
        </DataState>
      </section>
      <AddressesCard customer={customer} />
    </div>
  )
}

function OrderTable({ orders }: { orders: CustomerOrder[] }) {
  const { t } = useTexts('customers')
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('orders.orderCode')}</TableHead>
          <TableHead>{t('orders.createdAt')}</TableHead>
          <TableHead>{t('orders.status')}</TableHead>
          <TableHead>{t('orders.itemsCount')}</TableHead>
          <TableHead className="text-right">{t('orders.totalAmount')}</TableHead>
          <TableHead className="text-right">{t('table.actions')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {orders.map(({ id, created_at, status, items, total, currency }) => (
          <TableRow key={id}>
            <TableCell>
              <Link to={orderPath(id)} className="font-mono hover:underline">
                #{id.slice(0, 8)}
              </Link>
            </TableCell>
            <TableCell>
              <LocalTime date={created_at} form="words" />
            </TableCell>
            <TableCell>
              <OrderStatusBadge status={status} />
            </TableCell>
            <TableCell>{items?.length ?? 0} sản phẩm</TableCell>
            <TableCell className="text-right tabular-nums">{amountOf(total, currency || 'VND')}</TableCell>
            <TableCell className="text-right">
              <Link to={ROUTES.ORDERS} className={buttonClasses({ variant: 'ghost', size: 'sm' })}>
                {t('orders.viewOrder')}
              </Link>
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}

/** Formats an amount with its currency: "150,000 VND". */
function amountOf(amount: number, currency: string): string {
  return `${formatPlainMoney(amount, currency)} ${currency}`
}

function AddressesCard({ customer }: { customer: Customer }) {
  const { t } = useTexts('customers')
  const addresses = customer.shipping_addresses ?? []
  return (
    <FactsCard title={`${t('sections.shippingAddresses')} (${addresses.length})`}>
      {addresses.length === 0 ? (
        <p className="text-muted-foreground text-sm">{t('sections.noShippingAddresses')}</p>
      ) : (
        <ul className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
          {addresses.map((address, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same address may be there twice
            <li key={index} className="wrap-anywhere rounded-md border border-border p-3 text-sm">
              <span className="flex items-center gap-2 font-medium">
                {address.recipient_name || t('notProvided')}
                {address.is_default && <Badge variant="secondary">{t('fields.defaultBadge')}</Badge>}
              </span>
              {address.recipient_phone && <span className="block tabular-nums">{address.recipient_phone}</span>}
              <span className="text-muted-foreground">{formatAddressLine(address)}</span>
            </li>
          ))}
        </ul>
      )}
    </FactsCard>
  )
}
