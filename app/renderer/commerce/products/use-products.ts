import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { catalogKeys } from './catalog-keys'
import { normalizeProduct, type Product, type ProductMedia, type ProductStatus } from './product'

const CATALOG = '/v1/product-catalog'
const SECONDS = 1000

export interface ProductList {
  products: Product[]
}

/** The maximum length of the list. The endpoint has no further pages; users find other products by searching. */
export const MAX_LISTED_PRODUCTS = 100

/**
 * The first 100 products that match. The status "all" excludes products in the trash. While another search is loading,
 * the previous list is returned.
 */
export function useProducts(search = '', status: ProductStatus | 'all' = 'all') {
  return useProductList(catalogKeys.products({ search, status }), 'products', {
    search,
    status,
    limit: String(MAX_LISTED_PRODUCTS),
  })
}

export const MAX_LISTED_TRASH = 25

/** The first products of the trash. */
export function useProductTrash(search = '', cursor = '') {
  return useProductList(catalogKeys.trash({ search, cursor }), 'trash', {
    search,
    cursor,
    limit: String(MAX_LISTED_TRASH),
  })
}

function useProductList(queryKey: readonly unknown[], list: 'products' | 'trash', query: Record<string, string>) {
  const http = useHttp()
  return useQuery({
    queryKey,
    queryFn: async () => {
      const response = await http.get<ProductList | undefined>(`${CATALOG}/${list}`, query)
      return { ...response, products: (response?.products ?? []).map(normalizeProduct) }
    },
    staleTime: 15 * SECONDS,
    placeholderData: keepPreviousData,
  })
}

/** One product. While another one is loading, the previous product is returned, so compare the id before you use it. */
export function useProduct(productId: string | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: catalogKeys.product(productId),
    queryFn: () => loadProduct(http, productId ?? ''),
    enabled: !!productId,
    placeholderData: keepPreviousData,
  })
}

export async function loadProduct(http: HttpClient, productId: string): Promise<Product> {
  return normalizeProduct(await http.get<Product>(`${CATALOG}/products/${pathSegment(productId)}`))
}

interface CatalogConfig {
  /** The maximum size of a photo. If it is missing, only the server checks the size. */
  max_upload_bytes?: number
}

export function useCatalogConfig() {
  const http = useHttp()
  return useQuery({
    queryKey: catalogKeys.config,
    queryFn: () => http.get<CatalogConfig>(`${CATALOG}/config`),
    staleTime: Number.POSITIVE_INFINITY,
  })
}

/** The photos that an assistant would send for a variant. */
interface MediaPreview {
  items?: Pick<ProductMedia, 'id'>[] | null
  /** The scope from which the photos were chosen. It is shown as received, like `resolution`. */
  selected_scope: string
  resolution: string
}

export function useMediaPreview(productId: string, variantId: string, enabled: boolean) {
  const http = useHttp()
  return useQuery({
    queryKey: catalogKeys.preview(productId, variantId),
    queryFn: () =>
      http.get<MediaPreview>(`${CATALOG}/products/${pathSegment(productId)}/media-preview`, {
        variant_id: variantId,
        roles: 'primary',
      }),
    enabled: enabled && productId !== '' && variantId !== '',
    retry: false,
  })
}

/** A permanent deletion, which the server performs in the background. */
export interface PurgeOperation {
  id: string
  status: PurgeStatus
  /** The number of items that other products also use. They block the deletion. */
  blocked_reference_count?: number
}

export type PurgeStatus = 'pending' | 'running' | 'retryable_cleanup' | 'completed' | 'failed' | 'blocked'

export const isPurging = (status: PurgeStatus | undefined) =>
  status === 'pending' || status === 'running' || status === 'retryable_cleanup'

export function usePurgeOperation(operationId: string) {
  const http = useHttp()
  const cache = useQueryClient()
  return useQuery({
    queryKey: catalogKeys.purgeOperation(operationId),
    queryFn: async () => {
      const operation = await http.get<PurgeOperation>(`${CATALOG}/purge-operations/${pathSegment(operationId)}`)
      // The trash contains the product until the deletion has ended.
      if (!isPurging(operation.status)) void cache.invalidateQueries({ queryKey: catalogKeys.teamTrash })
      return operation
    },
    enabled: operationId !== '',
    refetchInterval: ({ state }) => isPurging(state.data?.status) && 2 * SECONDS,
  })
}
