import { History, QrCode } from 'lucide-react'
import { useState } from 'react'
import { formatVnd } from '@/foundation/format/money'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import { OrderStatusBadge } from './payment/order-status-badge'
import type { PaymentOrder } from './payment-order'
import { PaymentOrderDialog } from './payment-order-dialog'
import { useBillingConfig } from './use-billing-config'
import { useDesktopPayment } from './use-desktop-payment'
import { usePaymentOrders } from './use-payment-orders'

/** Exported for pages that contain the history: they poll the same list, so that a payment is noticed in every tab. */
export const SHOWN_ORDERS = 30

/** The latest payment orders of the workspace. Pending ones can be opened again to pay them. */
export function PaymentOrdersHistory() {
  const { t } = useTexts('billing')
  const query = usePaymentOrders(SHOWN_ORDERS)
  const { data: config } = useBillingConfig()
  const { desktop, openOnWeb } = useDesktopPayment()
  const [chosen, setChosen] = useState<PaymentOrder>()
  const [isOpen, setOpen] = useState(false)

  function show(order: PaymentOrder) {
    if (desktop) return void openOnWeb(ROUTES.WALLET)
    setChosen(order)
    setOpen(true)
  }

  return (
    <section className="flex flex-col gap-3">
      <header className="flex items-start justify-between gap-4">
        <div>
          <h2 className="font-semibold text-base">{t('history.title')}</h2>
          <p className="text-muted-foreground text-sm">{t('history.description')}</p>
        </div>
        <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} />
      </header>
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={(orders) => orders.length === 0}
        empty={<EmptyState icon={History} title={t('history.emptyTitle')} description={t('history.emptyDesc')} />}
      >
        {(orders) => (
          <>
            <RowList>
              {orders.map((order) => (
                <OrderRow key={order.id} order={order} onShow={() => show(order)} />
              ))}
            </RowList>
            <TruncatedListNotice count={orders.length} limit={SHOWN_ORDERS} />
          </>
        )}
      </DataState>
      <PaymentOrderDialog
        open={isOpen && !desktop}
        onOpenChange={setOpen}
        orderResponse={chosen && { order: chosen }}
        config={config}
        onSuccess={() => query.refetch()}
      />
    </section>
  )
}

function OrderRow({ order, onShow }: { order: PaymentOrder; onShow: () => void }) {
  const { t } = useTexts('billing')
  const title = useOrderTitle(order)
  return (
    <ListRow
      title={title}
      status={<OrderStatusBadge status={order.status} />}
      details={
        <>
          <span>
            {t('history.code')}: <code className="font-mono text-foreground">{order.code}</code>
          </span>
          <span>
            • <LocalTime date={order.created_at} form="dateTime" />
          </span>
          {order.fulfilled_at && (
            <span className="text-success">
              • {t('history.fulfilledAt')}: <LocalTime date={order.fulfilled_at} form="dateTime" />
            </span>
          )}
        </>
      }
      facts={<strong className="font-semibold text-foreground text-sm">{formatVnd(order.amount_vnd)}</strong>}
      actions={
        order.status === 'pending' && (
          <Button type="button" variant="outline" size="sm" onClick={onShow}>
            <QrCode />
            {t('history.viewQr')}
          </Button>
        )
      }
    />
  )
}

function useOrderTitle({ type, plan_name, plan_code, workspace_name }: PaymentOrder): string {
  const { t } = useTexts('billing')
  if (type === 'wallet_topup') return t('orderType.walletTopup')
  if (type === 'subscription') return `${t('orderType.subscription')}: ${plan_name || plan_code || ''}`
  if (type === 'workspace_purchase') return `${t('orderType.workspacePurchase')}: ${workspace_name || ''}`
  return type
}
