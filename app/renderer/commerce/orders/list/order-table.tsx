import './order-table.css'
import { Eye, Pencil, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { formatMinorMoney } from '@/foundation/format/minor-money'
import { orderEditPath, orderPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { IconButton, IconLink } from '@/foundation/ui/icon-button'
import { LocalTime } from '@/foundation/ui/local-time'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { formatRecipientAddress, shortOrderId } from '../order-labels'
import { isDraftOrder, isTerminalOrderStatus } from '../order-status'
import { OrderStatusBadge } from '../order-status-badge'
import type { Order } from '../use-orders'

interface OrderTableProps {
  orders: Order[]
  onDelete: (order: Order) => void
}

const COLUMNS = ['orderCode', 'date', 'recipient', 'source', 'staff', 'tags', 'status', 'payment', 'actions'] as const

export function OrderTable({ orders, onDelete }: OrderTableProps) {
  const { t } = useTexts('orders')
  return (
    // Nine columns only fit with narrow padding.
    <Table className="order-table not-stacked:[&_td]:px-2 not-stacked:[&_th]:px-2">
      <TableHeader>
        <TableRow>
          {COLUMNS.map((column) => (
            <TableHead
              key={column}
              actions={column === 'actions'}
              className={column === 'payment' ? 'text-right' : undefined}
            >
              {t(`table.${column}`)}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {orders.map((order) => (
          <OrderRow key={order.id} order={order} onDelete={() => onDelete(order)} />
        ))}
      </TableBody>
    </Table>
  )
}

function OrderRow({ order, onDelete }: { order: Order; onDelete: () => void }) {
  const { t } = useTexts('orders')
  const { recipient, customer, status } = order
  const details = order.retail_details ?? {}
  const address = formatRecipientAddress(recipient)
  const salesMode = t(details.received_at_shop ? 'detail.salesModeInStore' : 'detail.salesModeOnline')
  return (
    <TableRow>
      <TableCell className="not-stacked:whitespace-nowrap">
        <Link to={orderPath(order.id)} className="flex flex-col hover:underline">
          {details.custom_id && <strong className="font-semibold">{details.custom_id}</strong>}
          <span className={details.custom_id ? 'font-mono text-muted-foreground text-xs' : 'font-mono'}>
            {shortOrderId(order.id, details.custom_id ? 6 : 8)}
          </span>
        </Link>
      </TableCell>
      <TableCell className="not-stacked:w-px not-stacked:min-w-20 not-stacked:[&_time]:whitespace-normal">
        <LocalTime date={order.created_at} form="digits" none="-" />
      </TableCell>
      <TableCell className="min-w-36 not-stacked:max-w-44">
        <span className="block truncate font-medium">{recipient?.recipient_name || customer?.display_name || '-'}</span>
        {recipient?.recipient_phone && (
          <span className="block text-muted-foreground text-xs tabular-nums">{recipient.recipient_phone}</span>
        )}
        {address && (
          <span title={address} className="block truncate text-muted-foreground text-xs">
            {address}
          </span>
        )}
      </TableCell>
      <TableCell>
        <Badge variant="secondary">{details.account_name || salesMode}</Badge>
      </TableCell>
      <TableCell>{details.assigning_seller_name || details.assigning_care_name || '-'}</TableCell>
      <TableCell>
        <OrderTags tags={[...new Set(details.tags)]} />
      </TableCell>
      <TableCell>
        <OrderStatusBadge status={status} />
      </TableCell>
      <TableCell className="whitespace-nowrap text-right tabular-nums">
        <Payment order={order} />
      </TableCell>
      <TableActions className="text-muted-foreground">
        <IconLink size="icon-xs" label={t('orderDetail')} to={orderPath(order.id)}>
          <Eye />
        </IconLink>
        {!isTerminalOrderStatus(status) && (
          <IconLink size="icon-xs" label={t('editOrder')} to={orderEditPath(order.id)}>
            <Pencil />
          </IconLink>
        )}
        {isDraftOrder(status) && (
          <IconButton size="icon-xs" label={t('detail.deleteDraft')} className="text-danger" onClick={onDelete}>
            <Trash2 />
          </IconButton>
        )}
      </TableActions>
    </TableRow>
  )
}

const MAX_TAGS = 3

function OrderTags({ tags }: { tags: string[] }) {
  if (tags.length === 0) return '-'
  return (
    <span className="flex flex-wrap items-center gap-1">
      {tags.slice(0, MAX_TAGS).map((tag, index) => (
        <Badge key={tag} variant="outline" className={index > 0 ? 'in-wide-table' : undefined}>
          {tag}
        </Badge>
      ))}
      <FurtherTags tags={tags.slice(MAX_TAGS)} className="in-wide-table" />
      <FurtherTags tags={tags.slice(1)} className="in-narrow-table" />
    </span>
  )
}

function FurtherTags({ tags, className }: { tags: string[]; className: string }) {
  if (tags.length === 0) return null
  return (
    <span className={cn('text-muted-foreground text-xs', className)} title={tags.join(', ')}>
      +{tags.length}
    </span>
  )
}

function Payment({ order }: { order: Order }) {
  const { t } = useTexts('orders')
  const { total, amount_paid: paid, currency } = order
  return (
    <>
      <strong className="block font-semibold">{formatMinorMoney(total, currency)}</strong>
      <span className="block text-muted-foreground text-xs">
        {t('table.amountPaid')}: {formatMinorMoney(paid, currency)}
      </span>
      {total - paid > 0 && (
        <span className="block text-warning text-xs">
          {t('table.balance')}: {formatMinorMoney(total - paid, currency)}
        </span>
      )}
    </>
  )
}
