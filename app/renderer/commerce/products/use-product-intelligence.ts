import { useQuery } from '@tanstack/react-query'
import { unlessGone } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useReading } from '@/foundation/data/use-reading'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useKnowledgeSources } from '@/knowledge/sources/use-knowledge-sources'
import { catalogKeys } from './catalog-keys'
import type { Product } from './product'
import { catalogFailure, useCatalogChange } from './use-catalog-change'

/** What a document of the knowledge base tells of a product, in the order of the menu. */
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

/** How far the assistants know the product as it is now. */
export interface ProductAiStatus {
  state: AiState
  error_code?: string
}

export type AiState = 'pending' | 'running' | 'retryable' | 'current' | 'stale' | 'failed' | 'removed'

/** What the assistants would find for a customer's question. */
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
const keys = catalogKeys

export function useKnowledgeLinks(productId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: keys.knowledgeLinks(productId),
    queryFn: async () => {
      const address = `${PRODUCTS}/${pathSegment(productId)}/knowledge-links`
      return (await http.get<{ links?: ProductKnowledgeLink[] | null }>(address))?.links ?? []
    },
  })
}

/** Asked again while the assistants still learn; every revision of the product starts that anew. */
export function useAiStatus({ id, revision }: Product) {
  const http = useHttp()
  return useQuery({
    queryKey: keys.aiStatus(id, revision),
    queryFn: async (): Promise<ProductAiStatus> => {
      const address = `${PRODUCTS}/${pathSegment(id)}/ai-status`
      // A new product may have none yet.
      const status = await http.get<ProductAiStatus | undefined>(address).catch(unlessGone)
      return { state: 'pending', ...withoutNulls(status ?? {}) }
    },
    refetchInterval: ({ state }) => isLearning(state.data?.state) && 2000,
  })
}

const isLearning = (state: AiState | undefined) => state === 'pending' || state === 'running' || state === 'retryable'

const ACTIVE = { statuses: ['active' as const] }

/** Documents that a product may be linked to: not what the catalogue itself keeps in the knowledge base. */
export function useLinkableSources() {
  const teamId = useAuthStore((state) => state.tenantId)
  const { data = [] } = useKnowledgeSources(teamId, ACTIVE)
  return data.filter(({ source_type }) => source_type !== 'product_catalog_projection')
}

export function useIntelligenceMutations(productId: string) {
  const product = `${PRODUCTS}/${pathSegment(productId)}`
  const stale = [keys.knowledgeLinks(productId), ['product-catalog', 'ai-status', productId]]
  return {
    addLink: useCatalogChange({
      send: (link: Pick<ProductKnowledgeLink, 'knowledge_source_id' | 'relation_kind' | 'priority'>, { http }) =>
        http.post(`${product}/knowledge-links`, link),
      stale,
      done: 'knowledgeLinked',
      failed: 'knowledgeLinkFailed',
    }),
    removeLink: useCatalogChange({
      send: (linkId: string, { http }) => http.delete(`${product}/knowledge-links/${pathSegment(linkId)}`),
      stale,
      done: 'knowledgeRemoved',
      failed: 'knowledgeRemoveFailed',
    }),
    reindex: useCatalogChange({
      send: (_, { http }) => http.post(`${product}/reindex`, {}),
      stale,
      failed: 'reindexFailed',
    }),
    testQuery: useReading({
      read: (question: string, { http }) =>
        http.post<ProductTestQueryResult>('/v1/product-catalog/test-query', {
          product_id: productId,
          question,
          constraints: { limit: 5 },
        }),
      failed: catalogFailure('testFailed'),
    }),
  }
}

export type IntelligenceMutations = ReturnType<typeof useIntelligenceMutations>
