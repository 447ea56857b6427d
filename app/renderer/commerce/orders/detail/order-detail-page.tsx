import { CircleAlert, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { orderEditPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { LocalTime } from '@/foundation/ui/local-time'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { DeleteOrderDialog } from '../delete-order-dialog'
import { LoadedOrder } from '../loaded-order'
import { orderCode, shortOrderId } from '../order-labels'
import { isDraftOrder, isTerminalOrderStatus, ORDER_STATUSES } from '../order-status'
import { OrderStatusBadge } from '../order-status-badge'
import { type Order, useOrder, useUpdateOrderStatus } from '../use-orders'
import { CustomerCard } from './customer-card'
import { ItemsCard } from './items-card'
import { LogisticsCard } from './logistics-card'
import { NotesCard } from './notes-card'
import { StaffCard } from './staff-card'
import { SummaryCard } from './summary-card'
import { TimelineCard } from './timeline-card'

export function OrderDetailPage() {
  const { t } = useTexts('orders')
  const { id = '' } = useParams()
  return (
    <LoadedOrder query={useOrder(id)} title={t('orderDetail')}>
      {(order) => <OrderDetail key={id} order={order} />}
    </LoadedOrder>
  )
}

function OrderDetail({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const navigate = useNavigate()
  const [isDeleting, setDeleting] = useState(false)
  const isFinal = isTerminalOrderStatus(order.status)
  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.ORDERS}
        backLabel={t('detail.backToList')}
        name={orderCode(order)}
        status={<OrderStatusBadge status={order.status} />}
        details={
          <>
            <span className="tabular-nums">
              <LocalTime date={order.created_at} form="digits" none="-" />
            </span>
            {order.retail_details?.custom_id && (
              <span className="font-mono text-xs">
                {t('detail.id')}: {shortOrderId(order.id)}
              </span>
            )}
          </>
        }
        controls={isFinal ? <FinalNotice /> : <StatusChoice order={order} />}
        actions={
          !isFinal && (
            <>
              {isDraftOrder(order.status) && (
                <RecordAction
                  variant="destructive-outline"
                  icon={<Trash2 />}
                  label={t('detail.deleteDraft')}
                  onClick={() => setDeleting(true)}
                />
              )}
              <RecordAction icon={<Pencil />} label={t('detail.editOrder')} to={orderEditPath(order.id)} />
            </>
          )
        }
      />
      <div className="grid items-start gap-4 xl:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <StaffCard order={order} />
          <CustomerCard order={order} />
          <ItemsCard order={order} />
          <NotesCard order={order} />
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <LogisticsCard order={order} />
          <SummaryCard order={order} />
          <TimelineCard order={order} />
        </div>
      </div>
      <DeleteOrderDialog
        order={order}
        open={isDeleting}
        onOpenChange={setDeleting}
        onDeleted={() => navigate(ROUTES.ORDERS)}
      />
    </div>
  )
}

function StatusChoice({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const change = useUpdateOrderStatus()
  return (
    <Select
      value={order.status}
      onValueChange={(status) => status !== order.status && change.mutate({ order, status })}
    >
      <SelectTrigger aria-label={t('detail.changeStatus')} className="w-48">
        <SelectValue placeholder={t('detail.changeStatus')} />
      </SelectTrigger>
      <SelectContent>
        {ORDER_STATUSES.map((status) => (
          <SelectItem key={status} value={status}>
            {t(`statuses.${status}`)}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

function FinalNotice() {
  const { t } = useTexts('orders')
  return (
    <Badge variant="warning" className="h-auto whitespace-normal py-1">
      <CircleAlert />
      {t('detail.terminalNotice')}
    </Badge>
  )
}
