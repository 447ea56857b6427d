import { beforeAll, expect, test, vi } from 'vitest'
import { ApiError } from '@/foundation/connection/api-error'
import { useToastStore } from '@/foundation/session/toast-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator, translatorReady } from '@/foundation/texts/translator'
import { catalogKeys } from './catalog-keys'
import { type Availability, normalizeProduct, type Product, type ProductVariant } from './product'
import { productCatalogErrorText } from './product-errors'
import { aggregateAvailability, formatPriceRange } from './product-facts'
import { useProductMutations } from './use-product-mutations'
import { usePurgeOperation } from './use-products'

beforeAll(async () => {
  await translatorReady
  await translator.load()
})

const variants = (...given: Partial<ProductVariant>[]) => given as ProductVariant[]

test('a product without lists gets empty ones', () => {
  const sent = {
    id: 'p',
    options: [{ id: 'o' }],
    retail_details: null,
    media: [{ id: 'm', variant_ids: null }],
    variants: [{ id: 'v', currency: '', retail_details: { weight: null, price_at_counter: 5, wholesale_price: null } }],
  } as unknown as Product
  expect(normalizeProduct(sent)).toEqual({
    id: 'p',
    status: 'draft',
    aliases: [],
    attributes: {},
    options: [{ id: 'o', label: '', values: [] }],
    variants: [
      {
        id: 'v',
        variant_sku: '',
        price_minor: 0,
        attributes: {},
        selected_options: [],
        retail_details: { price_at_counter: 5 },
      },
    ],
    media: [{ id: 'm', scope_kind: 'product', option_value_ids: [], variant_ids: [] }],
    readiness: { ready: false, issues: [] },
  })
})

test.each([
  [
    variants({ price_minor: 250_000, currency: 'VND' }, { price_minor: 100_000, currency: 'vnd' }),
    '100.000 ₫ – 250.000 ₫',
  ],
  [variants({ price_minor: 0 }, { price_minor: 1500, currency: 'USD' }), '0 ₫ | $15.00'],
  [variants({ price_minor: -1 }, {}), ''],
  [variants({ price_minor: 0, is_default: true }, { price_minor: 85_000 }), '85.000 ₫'],
  [variants({ price_minor: 85_000, is_default: true }), '85.000 ₫'],
])('price range %#', (given, text) => {
  expect(formatPriceRange(given).replaceAll('\u00a0', ' ')).toBe(text)
})

test.each<[Availability[], Availability]>([
  [[], 'unavailable'],
  [['out_of_stock', 'out_of_stock'], 'out_of_stock'],
  [['out_of_stock', 'unavailable'], 'unavailable'],
  [['low_stock', 'out_of_stock'], 'low_stock'],
  [['preorder', 'in_stock'], 'in_stock'],
])('a product with the variants %j is %s', (states, state) => {
  expect(aggregateAvailability({ variants: variants(...states.map((one) => ({ availability_status: one }))) })).toBe(
    state,
  )
})

const refused = (message: string, code = 'HTTP_ERROR') => new ApiError(code, message)
test.each([
  [refused('product_catalog.sku_conflict'), 'This SKU is already used in the Team.'],
  [refused('refused: product_catalog.something_new'), /^The Product Catalog operation could not/],
  [refused('pq: duplicate key'), /^The Product Catalog operation could not/],
  [refused('rows from products'), /^The Product Catalog operation could not/],
  [refused('name must contain a letter'), /^Some entered information is invalid/],
  [refused('Not Found'), /^This no longer exists/],
  [refused('bad gateway'), 'Something went wrong. Please try again later.'],
  [refused('Your role is too low', 'FORBIDDEN'), /^You don't have permission/],
])('shows "%s" as "%s"', (failure, text) => {
  expect(productCatalogErrorText(failure)).toMatch(text)
})

test('shows the message of the catalogue when a permanent deletion fails', async () => {
  const post = () => Promise.reject(refused('product_catalog.revision_conflict'))
  const hook = renderDataHook(useProductMutations, { http: { post } })
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  await expect(hook.now.purgeProduct.mutateAsync({ id: 'a', sku: 'A', revision: 3 } as Product)).rejects.toThrow()
  expect(useToastStore.getState().toasts.at(-1)?.message).toBe('The product changed elsewhere. Refresh and try again.')
})

test('refetches the trash after a permanent deletion has ended', async () => {
  const get = vi.fn(async () => ({ id: 'purge', status: 'completed' }))
  const hook = renderDataHook(() => usePurgeOperation('purge'), { http: { get } })
  const trash = catalogKeys.trash({ search: '', cursor: '' })
  hook.queryClient.setQueryData(trash, { products: [] })
  await vi.waitFor(() => expect(hook.queryClient.getQueryState(trash)?.isInvalidated).toBe(true))
})
