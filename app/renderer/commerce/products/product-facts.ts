import { formatMinorMoney, formatPlainMoney } from '@/foundation/format/minor-money'
import type { BadgeVariant } from '@/foundation/ui/badge'
import type { Status } from '@/foundation/ui/status-badge'
import { type Availability, type Product, type ProductVariant, sellableVariants } from './product'

/** For example "39.000 ₫ – 55.000 ₫", with one range for each currency. Empty if no variant has a price. */
export function formatPriceRange(variants: ProductVariant[], fallbackCurrency = 'VND'): string {
  const prices = sellableVariants(variants).map(({ price_minor, currency }) => ({ amount: price_minor, currency }))
  return rangesOf(prices, fallbackCurrency)
    .map(({ currency, ends }) => ends.map((price) => formatMinorMoney(price, currency)).join(' – '))
    .join(' | ')
}

interface Amount {
  amount: number | undefined
  currency: string | undefined
}

/** For example "39,000 – 55,000 VND". */
export function formatAmountRange(amounts: readonly Amount[]): string {
  return rangesOf(amounts)
    .map(({ currency, ends }) => `${ends.map((amount) => formatPlainMoney(amount, currency)).join(' – ')} ${currency}`)
    .join(' | ')
}

/** The lowest and the highest amount of each currency, or a single one if they are equal. */
function rangesOf(amounts: readonly Amount[], fallbackCurrency = 'VND') {
  const ranges = new Map<string, number[]>()
  for (const { amount, currency } of amounts) {
    if (typeof amount !== 'number' || !(amount >= 0)) continue
    const code = currency?.toUpperCase() || fallbackCurrency
    const ends = [...(ranges.get(code) ?? []), amount]
    ranges.set(code, [...new Set([Math.min(...ends), Math.max(...ends)])])
  }
  return [...ranges].map(([currency, ends]) => ({ currency, ends }))
}

/** The availability of a product: that of its best available variant. */
export function aggregateAvailability(product: Pick<Product, 'variants'>): Availability {
  const variants = sellableVariants(product.variants)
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
