import type { Product, ProductVariant } from '../product'

interface MediaEligibility {
  /** Whether the assistants may offer the variant, and so send photos of it. */
  eligible: boolean
  /** The first reason against it, or "eligible". */
  reason: EligibilityReason
  variant?: ProductVariant
}

type EligibilityReason =
  | 'product_inactive'
  | 'variant_missing'
  | 'variant_inactive'
  | 'variant_price_invalid'
  | 'variant_currency_missing'
  | 'variant_unavailable'
  | 'eligible'

export function getMediaEligibility(product: Product, variantId: string): MediaEligibility {
  const variant = product.variants.find(({ id }) => id === variantId)
  if (product.status !== 'active') return { eligible: false, reason: 'product_inactive' }
  if (!variant) return { eligible: false, reason: 'variant_missing' }
  const reason = reasonOf(variant)
  return { eligible: reason === 'eligible', reason, variant }
}

function reasonOf({ status, price_minor, currency, availability_status }: ProductVariant): EligibilityReason {
  if (status !== 'active') return 'variant_inactive'
  if (price_minor < 0) return 'variant_price_invalid'
  if (!currency?.trim()) return 'variant_currency_missing'
  if (availability_status === 'unavailable' || availability_status === 'out_of_stock') return 'variant_unavailable'
  return 'eligible'
}
