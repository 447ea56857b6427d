import type { BadgeVariant } from '@/foundation/ui/badge'
import type { Status } from '@/foundation/ui/status-badge'
import { formatMinorMoney } from '../minor-money'
import type { Availability, Product, ProductVariant } from './product'

/** "39.000 ₫ – 55.000 ₫", with one range for each currency; empty when no variant has a price. */
export function formatPriceRange(variants: readonly ProductVariant[], fallbackCurrency = 'VND'): string {
  const ranges = new Map<string, { lowest: number; highest: number }>()
  for (const { price_minor: price, currency } of variants) {
    if (typeof price !== 'number' || !(price >= 0)) continue
    const code = currency?.toUpperCase() || fallbackCurrency
    const range = ranges.get(code) ?? { lowest: price, highest: price }
    ranges.set(code, { lowest: Math.min(range.lowest, price), highest: Math.max(range.highest, price) })
  }
  return [...ranges]
    .map(([currency, { lowest, highest }]) =>
      [...new Set([lowest, highest])].map((price) => formatMinorMoney(price, currency)).join(' – '),
    )
    .join(' | ')
}

/** The one state that stands for all variants of a product: what a customer can get of it at best. */
export function aggregateAvailability({ variants }: Pick<Product, 'variants'>): Availability {
  const has = (state: Availability) => variants.some((variant) => variant.availability_status === state)
  const best = BEST_FIRST.find(has)
  if (best) return best
  const isSoldOut = variants.length > 0 && variants.every((variant) => variant.availability_status === 'out_of_stock')
  return isSoldOut ? 'out_of_stock' : 'unavailable'
}

const BEST_FIRST: Availability[] = ['in_stock', 'low_stock', 'preorder']

export function availabilityTone(availability: string): BadgeVariant {
  return AVAILABILITY_TONES[availability as Availability] ?? 'secondary'
}

const AVAILABILITY_TONES: Record<Availability, BadgeVariant> = {
  in_stock: 'success',
  low_stock: 'warning',
  out_of_stock: 'destructive',
  preorder: 'info',
  unavailable: 'secondary',
}

export function productStatusTone(status: string): Status {
  return STATUS_TONES[status] ?? 'default'
}

const STATUS_TONES: Record<string, Status> = { active: 'success', draft: 'info', inactive: 'warning', deleted: 'error' }
