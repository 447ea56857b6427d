import { User } from 'lucide-react'
import { cn } from '@/foundation/ui/cn'
import { getCustomerInitials } from './customer-texts'
import type { CustomerStatus } from './use-customers'

interface CustomerAvatarProps {
  name: string
  status: CustomerStatus
  className?: string
}

/** Hidden from screen readers, since the name and the status are shown beside it. */
export function CustomerAvatar({ name, status, className }: CustomerAvatarProps) {
  return (
    <span
      aria-hidden
      className={cn(
        'flex size-8 shrink-0 select-none items-center justify-center rounded-full bg-muted font-medium text-muted-foreground text-xs ring-1 [&_svg]:size-4',
        status === 'active' ? 'ring-success-border' : 'ring-border',
        className,
      )}
    >
      {getCustomerInitials(name) || <User />}
    </span>
  )
}
