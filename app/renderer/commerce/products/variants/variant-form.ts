import type { ProductVariant, VariantRetailDetails, WholesaleTier } from '../product'
import { buildVariantUpdateBody, type VariantUpdateBody } from './use-variant-mutations'

/** The value of a number field: `undefined` if it is empty, NaN if its text isn't a number. */
type Entry = number | undefined

/** Further details of a variant. Prices are in major units, such as 19.99 for $19.99. */
export interface RetailEntries {
  priceAtCounter: Entry
  lastImportedPrice: Entry
  weight: Entry
  length: Entry
  width: Entry
  height: Entry
  isHidden: boolean
}

export interface VariantRowForm extends RetailEntries {
  sku: string
  barcode: string
  price: Entry
  wholesaleTiers: WholesaleTier[]
}

export function variantFormOf({
  variant_sku,
  barcode,
  price_minor,
  retail_details = {},
}: ProductVariant): VariantRowForm {
  const { price_at_counter, last_imported_price, weight, size, is_hidden, wholesale_price } = retail_details
  return {
    sku: variant_sku,
    barcode: barcode ?? '',
    price: price_minor,
    priceAtCounter: price_at_counter,
    lastImportedPrice: last_imported_price,
    weight,
    // An empty dimension is stored as 0 if another one is set.
    length: size?.length || undefined,
    width: size?.width || undefined,
    height: size?.height || undefined,
    isHidden: is_hidden ?? false,
    wholesaleTiers: wholesale_price ?? [],
  }
}

/** Whether all numbers of a form are valid and none is negative. */
export function hasValidNumbers(form: object): boolean {
  return Object.values(form).every((value) => typeof value !== 'number' || value >= 0)
}

/** Returns the request body for a stored variant and its edited row. */
export function variantUpdate(variant: ProductVariant, next: VariantRowForm): VariantUpdateBody {
  const stored = variant.retail_details
  const { size, ...details } = toRetailDetails(next)
  return buildVariantUpdateBody(variant, {
    variant_sku: next.sku.trim(),
    barcode: next.barcode.trim() || null,
    price_minor: next.price ?? 0,
    retail_details: {
      // Other systems store further fields there.
      ...stored,
      ...details,
      size: size && { ...stored?.size, ...size },
      wholesale_price: next.wholesaleTiers.length > 0 ? next.wholesaleTiers : undefined,
    },
  })
}

export function toRetailDetails(entries: RetailEntries): VariantRetailDetails {
  const { priceAtCounter, lastImportedPrice, weight, length = 0, width = 0, height = 0, isHidden } = entries
  return {
    price_at_counter: priceAtCounter,
    last_imported_price: lastImportedPrice,
    weight,
    size: Math.max(length, width, height) > 0 ? { length, width, height } : undefined,
    is_hidden: isHidden,
  }
}
