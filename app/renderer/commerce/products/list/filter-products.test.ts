import { expect, test } from 'vitest'
import type { Product } from '../product'
import { categoriesOf, filterProducts, NO_FILTERS, type ProductFilters } from './filter-products'

const product = (name: string, created_at: string, category: string, prices: number[], ready = true) =>
  ({
    name,
    created_at,
    category,
    readiness: { ready, issues: [] },
    variants: prices.map((price_minor) => ({ price_minor, availability_status: ready ? 'in_stock' : 'preorder' })),
  }) as unknown as Product

const PRODUCTS = [
  product('Cup', '2026-01-02T00:00:00Z', ' Gear ', [180, 90]),
  product('beans', '2026-01-03T00:00:00+07:00', 'Beans', [0]),
  product('Đá', '2026-01-01T00:00:00Z', '', [0, 50], false),
]

test.each<[Partial<ProductFilters>, string[]]>([
  [{}, ['beans', 'Cup', 'Đá']],
  [{ sort: 'oldest' }, ['Đá', 'Cup', 'beans']],
  [{ sort: 'name_asc' }, ['beans', 'Cup', 'Đá']],
  [{ sort: 'price_asc' }, ['beans', 'Đá', 'Cup']],
  [{ sort: 'price_desc' }, ['Cup', 'Đá', 'beans']],
  [{ category: 'Gear' }, ['Cup']],
  [{ readiness: 'issues' }, ['Đá']],
  [{ availability: 'in_stock', sort: 'name_desc' }, ['Cup', 'beans']],
])('%j lists %j', (filters, listed) => {
  expect(filterProducts(PRODUCTS, { ...NO_FILTERS, ...filters }).map(({ name }) => name)).toEqual(listed)
})

test('lists each category once, without surrounding whitespace', () => {
  expect(categoriesOf([...PRODUCTS, product('Mug', '', 'Gear', [])])).toEqual(['Beans', 'Gear'])
})
