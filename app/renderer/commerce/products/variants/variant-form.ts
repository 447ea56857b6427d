import type { ProductVariant, VariantRetailDetails, WholesaleTier } from '../product'
import { buildVariantUpdateBody, type VariantUpdateBody } from './use-variant-mutations'

/** A number field: nothing while it is empty, NaN while it holds no number. */
type Entry = number | undefined

/** What a shop keeps of a variant beside its price. Amounts are as they are typed: 19.99 for $19.99. */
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
    // A side that was left empty is stored as 0 beside the others.
    length: size?.length || undefined,
    width: size?.width || undefined,
    height: size?.height || undefined,
    isHidden: is_hidden ?? false,
    wholesaleTiers: wholesale_price ?? [],
  }
}

/** Every number can be read and is none below 0. */
export function isReadable(form: object): boolean {
  return Object.values(form).every((value) => typeof value !== 'number' || value >= 0)
}

/** What a row sends, over the variant as it is stored. */
export function variantUpdate(variant: ProductVariant, next: VariantRowForm): VariantUpdateBody {
  const stored = variant.retail_details
  const { size, ...details } = toRetailDetails(next)
  return buildVariantUpdateBody(variant, {
    variant_sku: next.sku.trim(),
    barcode: next.barcode.trim() || null,
    price_minor: next.price ?? 0,
    retail_details: {
      // Other systems keep further details there.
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
