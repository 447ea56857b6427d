import { Check, Clock, X } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'

const STATUSES = {
  pending: { variant: 'warning', icon: Clock, text: 'status.pending' },
  fulfilled: { variant: 'success', icon: Check, text: 'status.fulfilled' },
  expired: { variant: 'secondary', icon: Clock, text: 'status.expired' },
  rejected: { variant: 'destructive', icon: X, text: 'status.rejected' },
  cancelled: { variant: 'destructive', icon: X, text: 'status.rejected' },
} as const

/** Unknown statuses of newer servers are shown as they were sent. */
export function OrderStatusBadge({ status }: { status: string }) {
  const { t } = useTexts('billing')
  if (!Object.hasOwn(STATUSES, status)) return <Badge variant="secondary">{status}</Badge>
  const { variant, icon: Icon, text } = STATUSES[status as keyof typeof STATUSES]
  return (
    <Badge variant={variant} className={cn(status === 'pending' && 'animate-pulse')}>
      <Icon />
      {t(text)}
    </Badge>
  )
}
