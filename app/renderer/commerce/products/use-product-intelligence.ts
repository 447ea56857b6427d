import { useQuery } from '@tanstack/react-query'
import { ignoreNotFound } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useKnowledgeSources } from '@/knowledge/sources/use-knowledge-sources'
import { catalogKeys } from './catalog-keys'
import type { Product } from './product'
import { catalogErrorToast, useCatalogMutation } from './use-catalog-mutation'

/** The purpose of a document for a product, in the order of the menu. */
export const KNOWLEDGE_RELATION_KINDS = [
  'faq',
  'size_guide',
  'care_guide',
  'material_guide',
  'warranty',
  'policy',
  'comparison',
  'campaign',
  'description',
] as const
export type KnowledgeRelationKind = (typeof KNOWLEDGE_RELATION_KINDS)[number]

export interface ProductKnowledgeLink {
  id: string
  knowledge_source_id: string
  relation_kind: KnowledgeRelationKind
  priority: number
  source?: { title?: string; summary?: string }
}

/** Whether the assistants already know the latest version of the product. */
export interface ProductAiStatus {
  state: AiState
  error_code?: string
}

export type AiState = 'pending' | 'running' | 'retryable' | 'current' | 'stale' | 'failed' | 'removed'

/** The products that the assistants find for a customer's question. */
export interface ProductTestQueryResult {
  source: string
  resolution: string
  partial?: boolean
  products?: ProductMatch[]
  warnings?: string[]
}

export interface ProductMatch {
  product_id: string
  variant_id: string
  name: string
  variant_sku: string
  price_minor: number
  currency: string
  reasons?: string[]
  evidence?: string[]
}

const PRODUCTS = '/v1/product-catalog/products'

export function useKnowledgeLinks(productId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: catalogKeys.knowledgeLinks(productId),
    queryFn: async () => {
      const url = `${PRODUCTS}/${pathSegment(productId)}/knowledge-links`
      return (await http.get<{ links?: ProductKnowledgeLink[] | null }>(url))?.links ?? []
    },
  })
}

/** Refetched every two seconds while the product is being indexed, which happens again for each revision. */
export function useAiStatus({ id, revision }: Product) {
  const http = useHttp()
  return useQuery({
    queryKey: catalogKeys.aiStatus(id, revision),
    queryFn: async (): Promise<ProductAiStatus> => {
      const url = `${PRODUCTS}/${pathSegment(id)}/ai-status`
      // A new product may have no status yet.
      const status = await http.get<ProductAiStatus | undefined>(url).catch(ignoreNotFound)
      return { state: 'pending', ...withoutNulls(status ?? {}) }
    },
    refetchInterval: ({ state }) => isIndexing(state.data?.state) && 2000,
  })
}

const isIndexing = (state: AiState | undefined) => state === 'pending' || state === 'running' || state === 'retryable'

const ACTIVE = { statuses: ['active' as const] }

/**
 * The documents that can be linked to a product. Those that the catalogue itself has added to the knowledge base are
 * excluded.
 */
export function useLinkableSources() {
  const teamId = useAuthStore((state) => state.tenantId)
  const { data = [] } = useKnowledgeSources(teamId, ACTIVE)
  return data.filter(({ source_type }) => source_type !== 'product_catalog_projection')
}

export function useIntelligenceMutations(productId: string) {
  const product = `${PRODUCTS}/${pathSegment(productId)}`
  const invalidates = [catalogKeys.knowledgeLinks(productId), ['product-catalog', 'ai-status', productId]]
  return {
    addLink: useCatalogMutation({
      mutationFn: (link: Pick<ProductKnowledgeLink, 'knowledge_source_id' | 'relation_kind' | 'priority'>, { http }) =>
        http.post(`${product}/knowledge-links`, link),
      invalidates,
      successToast: 'knowledgeLinked',
      errorToast: 'knowledgeLinkFailed',
    }),
    removeLink: useCatalogMutation({
      mutationFn: (linkId: string, { http }) => http.delete(`${product}/knowledge-links/${pathSegment(linkId)}`),
      invalidates,
      successToast: 'knowledgeRemoved',
      errorToast: 'knowledgeRemoveFailed',
    }),
    reindex: useCatalogMutation({
      mutationFn: (_, { http }) => http.post(`${product}/reindex`, {}),
      invalidates,
      errorToast: 'reindexFailed',
    }),
    testQuery: useLazyQuery({
      queryFn: (question: string, { http }) =>
        http.post<ProductTestQueryResult>('/v1/product-catalog/test-query', {
          product_id: productId,
          question,
          constraints: { limit: 5 },
        }),
      errorToast: catalogErrorToast('testFailed'),
    }),
  }
}

export type IntelligenceMutations = ReturnType<typeof useIntelligenceMutations>
