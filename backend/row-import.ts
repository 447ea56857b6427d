import { randomUUID } from 'node:crypto'
import { AVAILABILITIES, type Availability, type OptionKind, type ProductVariant } from '@/commerce/products/product'
import type { ImportTargetMode } from '@/commerce/products/use-catalog-import'
import { readMoney } from '@/foundation/format/minor-money'
import { type Catalog, createProduct, touch } from './areas/products'
import type { StoredProduct } from './samples/products'

/** Why one row can't be imported. Without a message people read the code. */
export class RowRefusal extends Error {
  constructor(
    readonly code: string,
    message = '',
  ) {
    super(message)
  }
}

const keyOf = (sku: string) => sku.trim().toLowerCase()

/** Puts rows of a file into the catalogue. Rows of one product SKU are its variants. */
export class RowImport {
  #catalog: Catalog
  #products: Map<string, StoredProduct>
  #variants: Map<string, ProductVariant>

  constructor(catalog: Catalog) {
    this.#catalog = catalog
    this.#products = new Map(catalog.products.map((product) => [keyOf(product.sku), product]))
    const variants = catalog.products.flatMap((product) => product.variants)
    this.#variants = new Map(variants.map((variant) => [keyOf(variant.variant_sku), variant]))
  }

  add(values: Map<string, string>, mode: ImportTargetMode) {
    const sku = values.get('product_sku') ?? ''
    const name = values.get('product_name') ?? ''
    if (!sku) throw new RowRefusal('product_sku_required', 'The row has no product code.')
    const known = this.#products.get(keyOf(sku))
    if (!known && !name) throw new RowRefusal('product_name_required', 'A new product needs a name.')
    if (known && mode === 'create') throw new RowRefusal('sku_conflict')
    if (!known && mode === 'update') throw new RowRefusal('product_not_found', `There is no product ${sku}.`)
    const variant = this.#readVariant(values)

    const product = known ?? this.#create(sku, name, variant)
    const texts = {
      name,
      category: values.get('category'),
      brand: values.get('brand'),
      description: values.get('description'),
    }
    Object.assign(product, Object.fromEntries(Object.entries(texts).filter(([, text]) => text)))
    const aliases = values.get('aliases')?.split(/[\n,]/) ?? []
    product.aliases = [...new Set([...product.aliases, ...aliases.map((alias) => alias.trim()).filter(Boolean)])]
    this.#addVariant(product, values, variant)
    touch(product)
  }

  #create(sku: string, name: string, { price_minor = 0, currency = 'VND' }: Partial<ProductVariant>): StoredProduct {
    const product = createProduct(this.#catalog, { sku, name }, { isChecked: true })
    for (const variant of product.variants) Object.assign(variant, { price_minor, currency })
    this.#products.set(keyOf(sku), product)
    return product
  }

  /** Everything is read before anything is stored. */
  #readVariant(values: Map<string, string>): Partial<ProductVariant> {
    const currency = values.get('currency')?.toUpperCase() || 'VND'
    const price = readMoney(values.get('price') ?? '', currency)
    if (price !== undefined && !(price >= 0))
      throw new RowRefusal('price_invalid', `"${values.get('price')}" is no price.`)
    const availability = values.get('availability_status') || 'in_stock'
    if (!AVAILABILITIES.includes(availability as Availability))
      throw new RowRefusal('availability_invalid', `"${availability}" is no state of stock.`)
    return { price_minor: price, currency, availability_status: availability as Availability }
  }

  #addVariant(product: StoredProduct, values: Map<string, string>, given: Partial<ProductVariant>) {
    const selected = [...values].flatMap(([target, text]) =>
      target.startsWith('option:') && text ? [this.#chooseValue(product, target.slice('option:'.length), text)] : [],
    )
    const combination = (variant: Pick<ProductVariant, 'selected_options'>) =>
      variant.selected_options
        .map((option) => option.option_value_id)
        .sort()
        .join()
    const wanted = combination({ selected_options: selected })
    const stored = product.variants.find((one) => combination(one) === wanted)
    const sku =
      values.get('variant_sku') || stored?.variant_sku || [product.sku, ...selected.map(({ value }) => value)].join('-')
    const owner = this.#variants.get(keyOf(sku))
    if (owner && owner !== stored) throw new RowRefusal('variant_sku_conflict')
    const variant: ProductVariant = stored ?? {
      id: randomUUID(),
      variant_sku: sku,
      price_minor: 0,
      currency: 'VND',
      availability_status: 'in_stock',
      status: 'active',
      is_default: false,
      attributes: {},
      selected_options: selected,
      revision: 0,
    }
    const changes = Object.entries({ ...given, variant_sku: sku }).filter(([, value]) => value !== undefined)
    Object.assign(variant, Object.fromEntries(changes))
    variant.revision += 1
    if (!stored) product.variants.push(variant)
    this.#variants.set(keyOf(sku), variant)
  }

  #chooseValue(product: StoredProduct, key: string, text: string) {
    let option = product.options.find((one) => one.key === key)
    if (!option) {
      const kind = (['color', 'size', 'material'].includes(key) ? key : 'custom') as OptionKind
      const label = key.charAt(0).toUpperCase() + key.slice(1).replaceAll('_', ' ')
      const place = { sort_order: product.options.length, status: 'active', values: [] } as const
      option = { id: randomUUID(), key, label, kind, ...place, values: [] }
      product.options.push(option)
    }
    let value = option.values.find((one) => one.value === text)
    if (!value) {
      value = { id: randomUUID(), value: text, display_value: text, sort_order: option.values.length, status: 'active' }
      option.values.push(value)
    }
    return { option_value_id: value.id, value: text }
  }
}
