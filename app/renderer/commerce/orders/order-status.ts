import type { BadgeVariant } from '@/foundation/ui/badge'

/** In the order of every status menu. */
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

/** An order that has come to its end can't be changed any more, nor can its status. */
export function isTerminalOrderStatus(status: string): boolean {
  return TERMINAL.includes(status)
}

/** A newer backend may know further statuses. */
export function orderStatusBadgeVariant(status: string): BadgeVariant {
  return Object.hasOwn(BADGES, status) ? BADGES[status as OrderStatus] : 'secondary'
}
