import { useQueryClient } from '@tanstack/react-query'
import { isConflict, unlessGone } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { randomUuid } from '@/foundation/format/random-uuid'
import { catalogKeys } from './catalog-keys'
import { type Availability, normalizeProduct, type Product, type ProductRetailDetails } from './product'
import { type CatalogToast, productKeys, productRecord, useCatalogChange } from './use-catalog-change'
import { loadProduct, type PurgeOperation, type PurgeStatus } from './use-products'

/** What a product is made of, as it is sent. An update clears what it leaves out, but for `attributes`. */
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
  /** The one that the user saw: the server refuses to change a product that somebody else changed since. */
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

/** What an operation on many products did; the screen tells of those that failed. */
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

/** What changes products as a whole. */
export function useProductMutations(onTrashed?: (productId: string) => void) {
  const cache = useQueryClient()
  const address = (productId: string) => `${PRODUCTS}/${pathSegment(productId)}`

  return {
    createProduct: useCatalogChange({
      creates: true,
      async send(body: ProductBody, { http }) {
        const product = normalizeProduct(await http.post<Product>(PRODUCTS, body))
        cache.setQueryData(productKey(product.id), product)
        return product
      },
      stale: [teamProducts],
      done: 'created',
      failed: 'createFailed',
    }),
    updateProduct: useCatalogChange({
      send: ({ product, updateOver }: { product: Product; updateOver: (stored: Product) => ProductUpdate }, { http }) =>
        http.patch(address(product.id), updateOver(product)),
      writes: ({ product }) => productRecord(product.id),
      rebase: async ({ product }, { http }) => ({ product: await loadProduct(http, product.id) }),
      stale: ({ product }) => productKeys(product.id),
      done: 'saved',
      failed: 'saveFailed',
    }),
    setStatus: useCatalogChange({
      send: ({ id, action }: { id: string; action: 'publish' | 'deactivate' }, { http }) =>
        http.post(`${address(id)}/${action}`, {}),
      writes: ({ id }) => productRecord(id),
      stale: ({ id }) => productKeys(id, { withPreviews: true }),
      done: 'statusChanged',
      failed: 'statusFailed',
    }),

    trashProduct: useCatalogChange({
      async send({ id, revision }: Product, { http }) {
        const body = { expected_revision: revision, confirmed: true }
        await http.delete(address(id), body).catch(async (failure) => {
          if (!isConflict(failure)) throw failure
          // A colleague may have moved it there, too.
          const stored = await loadProduct(http, id).catch(unlessGone)
          if (stored && stored.status !== 'deleted') throw failure
        })
        onTrashed?.(id)
      },
      writes: ({ id }) => productRecord(id),
      rebase: ({ id }, { http }) => loadProduct(http, id),
      stale: ({ id }) => [...productKeys(id), teamTrash],
      done: 'trashed',
      failed: 'trashFailed',
    }),
    restoreProduct: useCatalogChange({
      async send({ id, revision }: Product, { http }) {
        const body = { expected_revision: revision }
        const answer = await http.post<{ product?: Product; reasons?: string[] }>(`${address(id)}/restore`, body)
        if (answer.product) cache.setQueryData(productKey(id), normalizeProduct(answer.product))
        return answer
      },
      writes: ({ id }) => productRecord(id),
      stale: ({ id }) => [...productKeys(id), teamTrash],
      done: ({ reasons }) => (reasons?.length ? 'restoredInactive' : 'restored'),
      failed: 'restoreFailed',
    }),
    /** Resolves with the operation, which goes on at the server. */
    purgeProduct: useCatalogChange({
      async send({ id, revision, sku }: Product, { http }) {
        const body = {
          expected_revision: revision,
          confirmed_sku: sku,
          sku_confirmation: sku,
          idempotency_key: randomUuid(),
        }
        const operation = await http.post<PurgeOperation | undefined>(`${address(id)}/purge`, body).catch(unlessGone)
        if (operation?.id) cache.setQueryData(purgeOperation(operation.id), operation)
        return operation
      },
      writes: ({ id }) => productRecord(id),
      stale: [teamTrash],
      done: (operation) => PURGE_TOASTS[operation?.status ?? 'completed'],
      failed: 'purgeFailed',
    }),

    bulkProducts: useCatalogChange({
      send: ({ action, productIds, patch = {} }: BulkChange, { http }) =>
        changeMany(http, action, { product_ids: productIds, idempotency_key: randomUuid(), patch }),
      stale: ({ action, productIds }) => [...keysOf(productIds), ...(action === 'trash' ? [teamTrash] : [])],
      done: ({ succeeded }) => (succeeded > 0 ? 'bulkCompleted' : undefined),
      failed: 'bulkFailed',
    }),
    bulkRestore: useCatalogChange({
      send: (products: Product[], { http }) => changeMany(http, 'restore', confirmedProducts(products)),
      stale: (products) => [...keysOf(products.map(({ id }) => id)), teamTrash],
      done: ({ succeeded }) => (succeeded > 0 ? 'bulkRestoreCompleted' : undefined),
      failed: 'bulkRestoreFailed',
    }),
    bulkPurge: useCatalogChange({
      send: (products: Product[], { http }) => changeMany(http, 'purge', confirmedProducts(products)),
      stale: [teamTrash],
      done: ({ succeeded }) => (succeeded > 0 ? 'bulkPurgeCompleted' : undefined),
      failed: 'bulkPurgeFailed',
    }),
  }
}

/** Counts of 0 may be left out of the answer, or there is none to what was done as a whole. */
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

/** A deletion that was refused after all isn't reported as a success: the trash tells of it. */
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
