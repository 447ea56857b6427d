import { useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import type { ActiveStatus, Availability, ProductVariant, VariantRetailDetails } from '../product'
import { productKeys, productRecord, useCatalogMutation } from '../use-catalog-mutation'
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

/** The whole variant. Its option values can't be changed after it was created. */
export interface VariantUpdateBody extends Omit<VariantBody, 'barcode' | 'option_value_ids'> {
  /** `null` removes it. */
  barcode?: string | null
  compare_at_price_minor: number | null
  /** The revision that the user has seen. */
  expected_revision: number
}

/** Returns the request body for a stored variant with some changes. A change that is `undefined` is ignored. */
export function buildVariantUpdateBody(
  variant: ProductVariant,
  changes: Partial<Omit<VariantUpdateBody, 'expected_revision'>>,
): VariantUpdateBody {
  const { variant_sku, barcode, price_minor, currency, availability_status, status, attributes } = variant
  const definedChanges = Object.entries(changes).filter(([, value]) => value !== undefined)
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
    ...Object.fromEntries(definedChanges),
    expected_revision: variant.revision,
  }
}

/**
 * For one of many mutations in a row: shows no success toast and invalidates no queries. Call `refresh` after the last
 * one.
 */
interface BatchOptions {
  inBatch?: boolean
}

interface VariantUpdate {
  /** The version that the user has edited. Its revision is sent along, so that the server can detect a conflict. */
  variant: ProductVariant
  buildBody: (stored: ProductVariant) => VariantUpdateBody
}

/** The mutations of one product's variants. */
export function useVariantMutations(productId: string) {
  const cache = useQueryClient()
  const variants = `/v1/product-catalog/products/${pathSegment(productId)}/variants`
  const writes = productRecord(productId)
  const keys = productKeys(productId)
  const invalidates = ({ inBatch }: BatchOptions) => (inBatch ? [] : keys)
  return {
    createVariant: useCatalogMutation({
      mutationFn: ({ body }: { body: VariantBody } & BatchOptions, { http }) => http.post(variants, body),
      writes,
      invalidates,
      successToast: (_, { inBatch }) => (inBatch ? undefined : 'variantCreated'),
      errorToast: 'variantFailed',
    }),
    updateVariant: useCatalogMutation({
      mutationFn: ({ variant, buildBody }: VariantUpdate & BatchOptions, { http }) =>
        http.patch(`${variants}/${pathSegment(variant.id)}`, buildBody(variant)),
      rebase: async ({ variant }, { http }) => ({
        variant: findByIdOrThrow((await loadProduct(http, productId)).variants, variant.id),
      }),
      writes,
      invalidates,
      successToast: (_, { inBatch }) => (inBatch ? undefined : 'variantUpdated'),
      errorToast: 'variantFailed',
    }),
    refresh: () => Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey }))),
  }
}

export type VariantMutations = ReturnType<typeof useVariantMutations>
