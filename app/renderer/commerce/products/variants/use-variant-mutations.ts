import { useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { rowOf } from '@/foundation/data/row-of'
import type { ActiveStatus, Availability, ProductVariant, VariantRetailDetails } from '../product'
import { productKeys, productRecord, useCatalogChange } from '../use-catalog-change'
import { loadProduct } from '../use-products'

interface VariantBody {
  variant_sku: string
  barcode?: string
  option_value_ids: string[]
  price_minor: number
  currency: string
  availability_status: Availability
  status: ActiveStatus
  attributes: Record<string, unknown>
  retail_details?: VariantRetailDetails
}

/** The whole variant. Which option values it combines is fixed when it is made. */
export interface VariantUpdateBody extends Omit<VariantBody, 'barcode' | 'option_value_ids'> {
  /** `null` removes it. */
  barcode?: string | null
  compare_at_price_minor: number | null
  /** The one that the user saw. */
  expected_revision: number
}

/** A variant as it is stored, with changes laid over it. */
export function buildVariantUpdateBody(
  variant: ProductVariant,
  changes: Partial<Omit<VariantUpdateBody, 'expected_revision'>>,
): VariantUpdateBody {
  const { variant_sku, barcode, price_minor, currency, availability_status, status, attributes } = variant
  const given = Object.entries(changes).filter(([, value]) => value !== undefined)
  return {
    variant_sku,
    barcode,
    price_minor,
    currency,
    availability_status,
    status,
    attributes,
    compare_at_price_minor: variant.compare_at_price_minor ?? null,
    retail_details: variant.retail_details,
    ...Object.fromEntries(given),
    expected_revision: variant.revision,
  }
}

/** A loop of many changes keeps them silent, and calls `refresh` at its end. */
interface Loopable {
  inLoop?: boolean
}

interface VariantUpdate {
  /** As it was seen. */
  variant: ProductVariant
  bodyOver: (stored: ProductVariant) => VariantUpdateBody
}

/** What changes the variants of one product. */
export function useVariantMutations(productId: string) {
  const cache = useQueryClient()
  const variants = `/v1/product-catalog/products/${pathSegment(productId)}/variants`
  const writes = productRecord(productId)
  const keys = productKeys(productId)
  const stale = ({ inLoop }: Loopable) => (inLoop ? [] : keys)
  return {
    createVariant: useCatalogChange({
      send: ({ body }: { body: VariantBody } & Loopable, { http }) => http.post(variants, body),
      writes,
      stale,
      done: (_, { inLoop }) => (inLoop ? undefined : 'variantCreated'),
      failed: 'variantFailed',
    }),
    updateVariant: useCatalogChange({
      send: ({ variant, bodyOver }: VariantUpdate & Loopable, { http }) =>
        http.patch(`${variants}/${pathSegment(variant.id)}`, bodyOver(variant)),
      rebase: async ({ variant }, { http }) => ({
        variant: rowOf((await loadProduct(http, productId)).variants, variant.id),
      }),
      writes,
      stale,
      done: (_, { inLoop }) => (inLoop ? undefined : 'variantUpdated'),
      failed: 'variantFailed',
    }),
    refresh: () => Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey }))),
  }
}

export type VariantMutations = ReturnType<typeof useVariantMutations>
