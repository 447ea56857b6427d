import { type Availability, type Product, sellableVariants } from '../product'
import { aggregateAvailability } from '../product-facts'

export const PRODUCT_SORTS = ['newest', 'oldest', 'price_asc', 'price_desc', 'name_asc', 'name_desc'] as const
type ProductSort = (typeof PRODUCT_SORTS)[number]

/**
 * The filters and the sort order that are applied in the browser. The server applies the search and the status. An
 * empty string means no filter.
 */
export interface ProductFilters {
  category: string
  availability: Availability | ''
  readiness: 'ready' | 'issues' | ''
  sort: ProductSort
}

export const NO_FILTERS: ProductFilters = { category: '', availability: '', readiness: '', sort: 'newest' }

export function filterProducts(products: readonly Product[], filters: ProductFilters): Product[] {
  const { category, availability, readiness, sort } = filters
  return products
    .filter(
      (product) =>
        (!category || categoryOf(product) === category) &&
        (!availability || aggregateAvailability(product) === availability) &&
        (!readiness || product.readiness.ready === (readiness === 'ready')),
    )
    .sort(COMPARATORS[sort])
}

export const categoryOf = ({ category }: Product): string => category?.trim() ?? ''

/** All categories, sorted and without duplicates. */
export function categoriesOf(products: readonly Product[]): string[] {
  return [...new Set(products.map(categoryOf))].filter((category) => category !== '').sort()
}

type Comparator = (a: Product, b: Product) => number

const timeOf = ({ created_at }: Product) => Date.parse(created_at) || 0
const byAge: Comparator = (a, b) => timeOf(a) - timeOf(b)
const names = new Intl.Collator()
const byName: Comparator = (a, b) => names.compare(a.name, b.name)
const byPrice: Comparator = (a, b) => lowestPrice(a) - lowestPrice(b)

const COMPARATORS: Record<ProductSort, Comparator> = {
  newest: (a, b) => byAge(b, a),
  oldest: byAge,
  price_asc: byPrice,
  price_desc: (a, b) => byPrice(b, a),
  name_asc: byName,
  name_desc: (a, b) => byName(b, a),
}

/** 0 if no variant has a price. Prices in different currencies are compared as they are. */
function lowestPrice({ variants }: Product): number {
  const prices = sellableVariants(variants)
    .map(({ price_minor }) => price_minor)
    .filter((price) => price > 0)
  return prices.length > 0 ? Math.min(...prices) : 0
}
