import type { BadgeVariant } from '@/foundation/ui/badge'

/** In the order of the status menus. */
export const ORDER_STATUSES = [
  'new',
  'waiting_confirmation',
  'confirmed',
  'waiting_print',
  'printed',
  'packaging',
  'waiting_pickup',
  'shipping',
  'received',
  'collected',
  'restocking',
  'purchased',
  'returning',
  'partial_return',
  'returned',
  'cancelled',
  'deleted_recently',
  'draft',
  'completed',
] as const

export type OrderStatus = (typeof ORDER_STATUSES)[number]

const BADGES: Record<OrderStatus, BadgeVariant> = {
  new: 'secondary',
  waiting_confirmation: 'secondary',
  confirmed: 'default',
  waiting_print: 'warning',
  printed: 'default',
  packaging: 'warning',
  waiting_pickup: 'warning',
  shipping: 'warning',
  received: 'success',
  collected: 'success',
  restocking: 'secondary',
  purchased: 'default',
  returning: 'destructive',
  partial_return: 'destructive',
  returned: 'destructive',
  cancelled: 'destructive',
  deleted_recently: 'destructive',
  draft: 'outline',
  completed: 'success',
}

const TERMINAL: string[] = [
  'completed',
  'collected',
  'returned',
  'cancelled',
  'deleted_recently',
] satisfies OrderStatus[]

/** Only a draft can be deleted. */
export function isDraftOrder(status: string): boolean {
  return status === 'draft'
}

/** An order with a terminal status can no longer be changed, and neither can its status. */
export function isTerminalOrderStatus(status: string): boolean {
  return TERMINAL.includes(status)
}

/** Unknown statuses, such as those of a newer backend, get a neutral badge. */
export function orderStatusBadgeVariant(status: string): BadgeVariant {
  return Object.hasOwn(BADGES, status) ? BADGES[status as OrderStatus] : 'secondary'
}
