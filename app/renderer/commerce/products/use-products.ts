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

/** Of those that fit. There is no second page: a search finds the others. */
export const MOST_LISTED = 100

/**
 * The first hundred products that fit. `status` may be "all", which leaves out the trash. The list of the former
 * filter stays until the latest is there.
 */
export function useProducts(search = '', status: ProductStatus | 'all' = 'all') {
  return useProductList(catalogKeys.products({ search, status }), 'products', {
    search,
    status,
    limit: String(MOST_LISTED),
  })
}

export const MOST_IN_TRASH = 25

/** The first products of the trash. */
export function useProductTrash(search = '', cursor = '') {
  return useProductList(catalogKeys.trash({ search, cursor }), 'trash', {
    search,
    cursor,
    limit: String(MOST_IN_TRASH),
  })
}

function useProductList(queryKey: readonly unknown[], list: 'products' | 'trash', query: Record<string, string>) {
  const http = useHttp()
  return useQuery({
    queryKey,
    queryFn: async () => {
      const answer = await http.get<ProductList | undefined>(`${CATALOG}/${list}`, query)
      return { ...answer, products: (answer?.products ?? []).map(normalizeProduct) }
    },
    staleTime: 15 * SECONDS,
    placeholderData: keepPreviousData,
  })
}

/** One product. The former one stays until the latest is there: compare its id before you act on it. */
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
  /** Of one photo. Without it the server alone decides. */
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
  /** The scope they were chosen from, and how, in the server's words. */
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

/** A permanent deletion, which the server carries out step by step. */
export interface PurgeOperation {
  id: string
  status: PurgeStatus
  /** Items that other products share, which block it. */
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
      // The server may have listed the product until now.
      if (!isPurging(operation.status)) void cache.invalidateQueries({ queryKey: catalogKeys.teamTrash })
      return operation
    },
    enabled: operationId !== '',
    refetchInterval: ({ state }) => isPurging(state.data?.status) && 2 * SECONDS,
  })
}
