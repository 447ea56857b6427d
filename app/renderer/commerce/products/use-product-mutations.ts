import { useQueryClient } from '@tanstack/react-query'
import { ignoreNotFound, isConflict } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { randomUuid } from '@/foundation/format/random-uuid'
import { catalogKeys } from './catalog-keys'
import { type Availability, normalizeProduct, type Product, type ProductRetailDetails } from './product'
import { type CatalogToast, productKeys, productRecord, useCatalogMutation } from './use-catalog-mutation'
import { loadProduct, type PurgeOperation, type PurgeStatus } from './use-products'

/** The data of a product in a request. An update clears omitted fields, except `attributes`. */
export interface ProductBody {
  sku: string
  name: string
  category?: string
  brand?: string
  description?: string
  aliases: string[]
  attributes?: Record<string, string>
  retail_details: ProductRetailDetails
}

export interface ProductUpdate extends ProductBody {
  /**
   * The revision that the user has seen. The server rejects the update if another user has changed the product since
   * then.
   */
  expected_revision: number
}

type BulkAction = 'activate' | 'deactivate' | 'trash' | 'update'

export interface BulkUpdatePatch {
  category?: string
  price_minor?: number
  availability_status?: Availability
}

interface BulkChange {
  action: BulkAction
  productIds: string[]
  patch?: BulkUpdatePatch
}

/** The result of a bulk operation. It can succeed for some products and fail for others. */
export interface BulkOperationResult {
  /** "partial" when some failed. */
  status: string
  succeeded: number
  total: number
  failed: number
  items?: { product_id: string; error_code?: string }[] | null
}

const PRODUCTS = '/v1/product-catalog/products'
const { product: productKey, purgeOperation, teamProducts, teamTrash } = catalogKeys

export type ProductMutations = ReturnType<typeof useProductMutations>

/** The mutations of whole products. `onTrashed` is called for each product that was moved to the trash. */
export function useProductMutations(onTrashed?: (productId: string) => void) {
  const cache = useQueryClient()
  const url = (productId: string) => `${PRODUCTS}/${pathSegment(productId)}`

  return {
    createProduct: useCatalogMutation({
      creates: true,
      async mutationFn(body: ProductBody, { http }) {
        const product = normalizeProduct(await http.post<Product>(PRODUCTS, body))
        cache.setQueryData(productKey(product.id), product)
        return product
      },
      invalidates: [teamProducts],
      successToast: 'created',
      errorToast: 'createFailed',
    }),
    updateProduct: useCatalogMutation({
      mutationFn: (
        { product, buildUpdate }: { product: Product; buildUpdate: (stored: Product) => ProductUpdate },
        { http },
      ) => http.patch(url(product.id), buildUpdate(product)),
      writes: ({ product }) => productRecord(product.id),
      rebase: async ({ product }, { http }) => ({ product: await loadProduct(http, product.id) }),
      invalidates: ({ product }) => productKeys(product.id),
      successToast: 'saved',
      errorToast: 'saveFailed',
    }),
    setStatus: useCatalogMutation({
      mutationFn: ({ id, action }: { id: string; action: 'publish' | 'deactivate' }, { http }) =>
        http.post(`${url(id)}/${action}`, {}),
      writes: ({ id }) => productRecord(id),
      invalidates: ({ id }) => productKeys(id, { withPreviews: true }),
      successToast: 'statusChanged',
      errorToast: 'statusFailed',
    }),

    trashProduct: useCatalogMutation({
      async mutationFn({ id, revision }: Product, { http }) {
        const body = { expected_revision: revision, confirmed: true }
        await http.delete(url(id), body).catch(async (failure) => {
          if (!isConflict(failure)) throw failure
          // Another user may already have moved the product to the trash.
          const stored = await loadProduct(http, id).catch(ignoreNotFound)
          if (stored && stored.status !== 'deleted') throw failure
        })
        onTrashed?.(id)
      },
      writes: ({ id }) => productRecord(id),
      rebase: ({ id }, { http }) => loadProduct(http, id),
      invalidates: ({ id }) => [...productKeys(id), teamTrash],
      successToast: 'trashed',
      errorToast: 'trashFailed',
    }),
    restoreProduct: useCatalogMutation({
      async mutationFn({ id, revision }: Product, { http }) {
        const body = { expected_revision: revision }
        const response = await http.post<{ product?: Product; reasons?: string[] }>(`${url(id)}/restore`, body)
        if (response.product) cache.setQueryData(productKey(id), normalizeProduct(response.product))
        return response
      },
      writes: ({ id }) => productRecord(id),
      invalidates: ({ id }) => [...productKeys(id), teamTrash],
      successToast: ({ reasons }) => (reasons?.length ? 'restoredInactive' : 'restored'),
      errorToast: 'restoreFailed',
    }),
    /** Resolves when the deletion has started. Its progress comes from `usePurgeOperation`. */
    purgeProduct: useCatalogMutation({
      async mutationFn({ id, revision, sku }: Product, { http }) {
        const body = {
          expected_revision: revision,
          confirmed_sku: sku,
          sku_confirmation: sku,
          idempotency_key: randomUuid(),
        }
        const operation = await http.post<PurgeOperation | undefined>(`${url(id)}/purge`, body).catch(ignoreNotFound)
        if (operation?.id) cache.setQueryData(purgeOperation(operation.id), operation)
        return operation
      },
      writes: ({ id }) => productRecord(id),
      invalidates: [teamTrash],
      successToast: (operation) => PURGE_TOASTS[operation?.status ?? 'completed'],
      errorToast: 'purgeFailed',
    }),

    bulkProducts: useCatalogMutation({
      mutationFn: ({ action, productIds, patch = {} }: BulkChange, { http }) =>
        changeMany(http, action, { product_ids: productIds, idempotency_key: randomUuid(), patch }),
      invalidates: ({ action, productIds }) => [...keysOf(productIds), ...(action === 'trash' ? [teamTrash] : [])],
      successToast: ({ succeeded }) => (succeeded > 0 ? 'bulkCompleted' : undefined),
      errorToast: 'bulkFailed',
    }),
    bulkRestore: useCatalogMutation({
      mutationFn: (products: Product[], { http }) => changeMany(http, 'restore', confirmedProducts(products)),
      invalidates: (products) => [...keysOf(products.map(({ id }) => id)), teamTrash],
      successToast: ({ succeeded }) => (succeeded > 0 ? 'bulkRestoreCompleted' : undefined),
      errorToast: 'bulkRestoreFailed',
    }),
    bulkPurge: useCatalogMutation({
      mutationFn: (products: Product[], { http }) => changeMany(http, 'purge', confirmedProducts(products)),
      invalidates: [teamTrash],
      successToast: ({ succeeded }) => (succeeded > 0 ? 'bulkPurgeCompleted' : undefined),
      errorToast: 'bulkPurgeFailed',
    }),
  }
}

/** The server omits counts of 0, and may send no result at all when everything succeeded. */
async function changeMany(
  http: HttpClient,
  action: string,
  body: { product_ids: string[]; [field: string]: unknown },
): Promise<BulkOperationResult> {
  const result = await http.post<Partial<BulkOperationResult> | undefined>(`${PRODUCTS}/bulk-${action}`, body)
  const { total = body.product_ids.length, failed = 0, ...others } = withoutNulls(result ?? {})
  return { status: '', succeeded: total - failed, failed, total, ...others }
}

const keysOf = (productIds: string[]) => productIds.flatMap((id) => productKeys(id, { withPreviews: true }))

/** There is no success toast for a blocked or failed deletion. `PurgePanel` reports it. */
const PURGE_TOASTS: Record<PurgeStatus, CatalogToast | undefined> = {
  completed: 'purgeCompleted',
  pending: 'purgeStarted',
  running: 'purgeStarted',
  retryable_cleanup: 'purgeStarted',
  blocked: undefined,
  failed: undefined,
}

function confirmedProducts(products: Product[]) {
  return {
    items: products.map(({ id, revision, sku }) => ({
      product_id: id,
      expected_revision: revision,
      confirmed_sku: sku,
    })),
    product_ids: products.map(({ id }) => id),
    idempotency_key: randomUuid(),
  }
}
