import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { orderStatusBadgeVariant } from './order-status'

export function OrderStatusBadge({ status }: { status: string }) {
  const { tOr } = useTexts('orders')
  return <Badge variant={orderStatusBadgeVariant(status)}>{tOr(`statuses.${status}`, status)}</Badge>
}
