import { randomUUID } from 'node:crypto'
import type { ProductAiStatus, ProductKnowledgeLink, ProductMatch } from '@/commerce/products/use-product-intelligence'
import { allow, defineArea, notFound } from '../area'
import type { StoredProduct } from '../samples/products'
import { fold } from '../search'
import { knowledge } from './knowledge'
import { type Catalog, catalogError, find, products } from './products'

interface IntelligenceState {
  links: StoredLink[]
  /** The product revisions that are being indexed, by product id. */
  indexing: Record<string, { revision: number; since: number }>
  /** Products whose indexing fails until a user starts it again. */
  failed: Set<string>
}

type StoredLink = Omit<ProductKnowledgeLink, 'source'> & { productId: string }

const link = (
  productId: string,
  knowledge_source_id: string,
  relation_kind: ProductKnowledgeLink['relation_kind'],
): StoredLink => ({ id: randomUUID(), productId, knowledge_source_id, relation_kind, priority: 100 })

const PRODUCT = '/v1/product-catalog/products/:id'

/** The assistants' knowledge of the products. */
export const productIntelligence = defineArea<IntelligenceState>({
  name: 'product-intelligence',
  seed: ({ slug }) => ({
    links:
      slug === 'lotus-coffee'
        ? [
            link('cf-suada', 'source-5', 'faq'),
            link('cf-suada', 'source-1', 'policy'),
            link('bn-caudat', 'source-2', 'description'),
          ]
        : [],
    indexing: {},
    failed: new Set(['bn-decaf']),
  }),
  routes: {
    [`GET ${PRODUCT}/knowledge-links`]: ({ state, path, stateOf }) => {
      const sourceOf = (id: string) => stateOf(knowledge).sources.find(({ source }) => source.id === id)?.source
      const links = state.links.filter(({ productId }) => productId === path.id)
      return {
        links: links.map(({ productId, ...stored }) => {
          const { title, summary } = sourceOf(stored.knowledge_source_id) ?? {}
          return { ...stored, source: { title, summary } }
        }),
      }
    },
    [`POST ${PRODUCT}/knowledge-links`]: ({ state, path, params, stateOf }) => {
      const { id } = find(stateOf(products), path.id)
      const { knowledge_source_id, relation_kind } = params
      if (state.links.some((one) => one.productId === id && one.knowledge_source_id === knowledge_source_id))
        throw catalogError('lifecycle_conflict')
      state.links.push(link(id, knowledge_source_id, relation_kind))
    },
    [`DELETE ${PRODUCT}/knowledge-links/:linkId`]: ({ state, path }) => {
      const index = state.links.findIndex(({ id }) => id === path.linkId)
      if (index < 0) throw notFound('Link')
      state.links.splice(index, 1)
    },
    [`GET ${PRODUCT}/ai-status`]: ({ state, path, stateOf }) => aiStatus(state, stateOf(products), path.id),
    [`POST ${PRODUCT}/reindex`]: allow('admin', ({ state, path, stateOf }) => {
      const { id, revision } = find(stateOf(products), path.id)
      state.failed.delete(id)
      state.indexing[id] = { revision, since: Date.now() }
    }),
    'POST /v1/product-catalog/test-query': allow('viewer', ({ params, stateOf }) => {
      const question = fold(String(params.question ?? ''))
      const words = question.split(/[^\p{L}\p{N}]+/u).filter((word) => word.length > 2)
      const found = stateOf(products)
        .products.filter(({ status }) => status === 'active')
        .map((product) => ({ product, hits: words.filter((word) => textOf(product).includes(word)).length }))
        .filter(({ hits }) => hits > 0)
        .sort((a, b) => b.hits - a.hits)
        .slice(0, params.constraints?.limit ?? 5)
      // Finding "similar" products needs a semantic search, which isn't available here.
      const isVague = question.includes('similar')
      return {
        source: 'catalog',
        resolution: found.length === 1 ? 'single' : 'ranked',
        partial: isVague,
        products: found.map(({ product }) => matchOf(product)),
        warnings: isVague ? ['semantic_unavailable'] : [],
      }
    }),
  },
})

/**
 * Returns the indexing status of a product. Each change of the product restarts the indexing, which takes some seconds.
 */
function aiStatus(state: IntelligenceState, catalog: Catalog, productId: string | undefined): ProductAiStatus {
  const { id, revision } = find(catalog, productId)
  if (state.failed.has(id)) return { state: 'failed', error_code: 'embedding_provider_unavailable' }
  const known = state.indexing[id] ?? { revision, since: 0 }
  const learning = known.revision === revision ? known : { revision, since: Date.now() }
  state.indexing[id] = learning
  const steps = ['pending', 'running'] as const
  return { state: steps[Math.floor((Date.now() - learning.since) / catalog.stepMs)] ?? 'current' }
}

function textOf({ name, sku, category = '', description = '', aliases }: StoredProduct): string {
  return fold([name, sku, category, description, ...aliases].join(' '))
}

function matchOf({ id, name, description, variants }: StoredProduct): ProductMatch {
  const variant = variants.find(({ is_default }) => !is_default) ?? variants[0]
  return {
    product_id: id,
    variant_id: variant?.id ?? id,
    name,
    variant_sku: variant?.variant_sku ?? '',
    price_minor: variant?.price_minor ?? 0,
    currency: variant?.currency ?? 'VND',
    reasons: ['catalog_revalidated', ...(description ? ['semantic_evidence'] : [])],
    evidence: description ? [description.split('. ')[0] ?? ''] : [],
  }
}
