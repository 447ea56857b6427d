type Id = string | undefined

/** The query keys of the product catalogue. They all begin with `all`. */
export const catalogKeys = {
  all: ['product-catalog'],
  config: ['product-catalog', 'config'],
  teamProducts: ['product-catalog', 'products'],
  products: (filters: { search?: string; status?: string }) => ['product-catalog', 'products', filters],
  teamTrash: ['product-catalog', 'trash'],
  trash: (filters: { search?: string; cursor?: string }) => ['product-catalog', 'trash', filters],
  product: (id: Id) => ['product-catalog', 'product', id ?? ''],
  previews: (productId: Id) => ['product-catalog', 'preview', productId ?? ''],
  preview: (productId: Id, variantId: Id) => ['product-catalog', 'preview', productId ?? '', variantId ?? ''],
  purgeOperation: (id: Id) => ['product-catalog', 'purge-operation', id ?? ''],
  knowledgeLinks: (productId: Id) => ['product-catalog', 'knowledge-links', productId ?? ''],
  aiStatus: (productId: Id, revision: number | undefined) => [
    'product-catalog',
    'ai-status',
    productId ?? '',
    revision,
  ],
  importOperation: (id: Id) => ['product-catalog', 'import-operation', id ?? ''],
  importErrors: (id: Id) => ['product-catalog', 'import-errors', id ?? ''],
  operations: ['product-catalog', 'operations'],
}
