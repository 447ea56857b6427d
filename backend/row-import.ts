import { randomUUID } from 'node:crypto'
import {
  AVAILABILITIES,
  type Availability,
  type OptionKind,
  type ProductVariant,
  sellableVariants,
} from '@/commerce/products/product'
import type { ImportTargetMode } from '@/commerce/products/use-catalog-import'
import { parseMoney } from '@/foundation/format/minor-money'
import { type Catalog, createProduct, touch } from './areas/products'
import type { StoredProduct } from './samples/products'

/** The reason why a row can't be imported. Without a message the dashboard shows the code. */
export class RowError extends Error {
  constructor(
    readonly code: string,
    message = '',
  ) {
    super(message)
  }
}

export const keyOf = (sku: string) => sku.trim().toLowerCase()

/** An option value of a row's variant, such as the size "L". */
interface Choice {
  key: string
  text: string
}

/** Imports rows of a file into the catalogue. Rows with the same product SKU are variants of one product. */
export class RowImport {
  #catalog: Catalog
  #products: Map<string, StoredProduct>
  #variants: Map<string, ProductVariant>
  #created: Set<StoredProduct>
  #withVariants: Set<string>

  /** `withVariants` contains the keys of all products whose variants are listed in the file. */
  constructor(catalog: Catalog, created: Set<StoredProduct>, withVariants: Set<string>) {
    this.#catalog = catalog
    this.#created = created
    this.#withVariants = withVariants
    this.#products = new Map(catalog.products.map((product) => [keyOf(product.sku), product]))
    const variants = catalog.products.flatMap((product) => product.variants)
    this.#variants = new Map(variants.map((variant) => [keyOf(variant.variant_sku), variant]))
  }

  /** Imports one row. Empty cells change nothing. All checks come first, so that a rejected row has no effect. */
  add(values: Map<string, string>, mode: ImportTargetMode) {
    const sku = values.get('product_sku') ?? ''
    const name = values.get('product_name') ?? ''
    if (!sku) throw new RowError('product_sku_required', 'The row has no product code.')
    const existing = this.#products.get(keyOf(sku))
    if (existing?.status === 'deleted') throw new RowError('lifecycle_conflict', `${sku} is in the trash.`)
    if (!existing && !name) throw new RowError('product_name_required', 'A new product needs a name.')
    if (existing && mode === 'create' && !this.#created.has(existing)) throw new RowError('sku_conflict')
    if (!existing && mode === 'update') throw new RowError('product_not_found', `There is no product ${sku}.`)

    const choices = [...values].flatMap(([target, text]) =>
      target.startsWith('option:') && text ? [{ key: target.slice('option:'.length), text }] : [],
    )
    const variantSku = values.get('variant_sku') ?? ''
    const isAboutVariant =
      choices.length > 0 || [variantSku, values.get('price'), values.get('availability_status')].some(Boolean)
    const stored = existing && isAboutVariant ? this.#findVariant(existing, variantSku, choices) : undefined
    const isNew = !stored && (!existing || isAboutVariant)
    const newSku = variantSku || [existing?.sku ?? sku, ...choices.map(({ text }) => text)].join('-')
    // The file contains this product or variant twice.
    if (existing && mode === 'create' && !isNew) throw new RowError('sku_conflict')
    // The default variant of a new product gets the product's SKU.
    const newSkus = existing ? [newSku] : [sku, newSku]
    if (isNew && newSkus.some((one) => this.#variants.has(keyOf(one)))) throw new RowError('variant_sku_conflict')
    const currency = values.get('currency')?.toUpperCase() || (stored ?? existing?.variants[0])?.currency || 'VND'
    const changes = readVariant(values, currency)

    const product = existing ?? this.#create({ sku, name }, { currency, ...changes })
    const texts = {
      name,
      category: values.get('category'),
      brand: values.get('brand'),
      description: values.get('description'),
    }
    Object.assign(product, Object.fromEntries(Object.entries(texts).filter(([, text]) => text)))
    const aliases = values.get('aliases')?.split(/[\n,]/) ?? []
    product.aliases = [...new Set([...product.aliases, ...aliases.map((alias) => alias.trim()).filter(Boolean)])]
    const first = existing || choices.length > 0 ? undefined : product.variants[0]
    const variant = stored ?? (isNew ? (first ?? this.#addVariant(product, choices, currency)) : undefined)
    if (variant) {
      const isRenamed = isNew || (variantSku && !this.#variants.has(keyOf(variantSku)))
      Object.assign(variant, changes, isRenamed && { variant_sku: newSku }, { revision: variant.revision + 1 })
      this.#variants.set(keyOf(variant.variant_sku), variant)
    }
    touch(product)
  }

  /**
   * Finds the variant of a row by its SKU, by its options, or as the only variant of the product. Returns undefined for
   * a new variant.
   */
  #findVariant(product: StoredProduct, sku: string, choices: Choice[]): ProductVariant | undefined {
    const ids = choices.map(({ key, text }) => {
      const option = product.options.find((one) => one.key === key)
      return option?.values.find(({ value }) => value === text)?.id
    })
    const matches = ({ selected_options }: ProductVariant) =>
      ids.every((id) => selected_options.some((selected) => selected.option_value_id === id))
    const named = sku && this.#variants.get(keyOf(sku))
    if (named) {
      if (!product.variants.includes(named) || !matches(named)) throw new RowError('variant_sku_conflict')
      return named
    }
    if (ids.length > 0)
      return product.variants.find((one) => one.selected_options.length === ids.length && matches(one))
    // If other rows list the variants, a row without options is about the product itself.
    const isOwnRow = !sku && this.#withVariants.has(keyOf(product.sku))
    const [only, another] = isOwnRow
      ? product.variants.filter(({ is_default }) => is_default)
      : sellableVariants(product.variants)
    if (sku)
      throw new RowError(
        'variant_not_found',
        `There is no variant ${sku}. A new one needs a size, a colour or the like.`,
      )
    if (another) throw new RowError('variant_required', `${product.sku} has several variants. Which one is meant?`)
    return only
  }

  #create(fields: Pick<StoredProduct, 'sku' | 'name'>, ofVariant: Partial<ProductVariant>): StoredProduct {
    const product = createProduct(this.#catalog, fields, { isChecked: true })
    for (const variant of product.variants) Object.assign(variant, ofVariant)
    this.#products.set(keyOf(fields.sku), product)
    this.#created.add(product)
    return product
  }

  #addVariant(product: StoredProduct, choices: Choice[], currency: string): ProductVariant {
    const variant: ProductVariant = {
      id: randomUUID(),
      variant_sku: '',
      price_minor: 0,
      currency,
      availability_status: 'in_stock',
      status: 'active',
      is_default: false,
      attributes: {},
      selected_options: choices.map((choice) => this.#chooseValue(product, choice)),
      revision: 0,
    }
    product.variants.push(variant)
    return variant
  }

  #chooseValue(product: StoredProduct, { key, text }: Choice) {
    let option = product.options.find((one) => one.key === key)
    if (!option) {
      const kind = (['color', 'size', 'material'].includes(key) ? key : 'custom') as OptionKind
      const label = key.charAt(0).toUpperCase() + key.slice(1).replaceAll('_', ' ')
      const defaults = { sort_order: product.options.length, status: 'active', values: [] } as const
      option = { id: randomUUID(), key, label, kind, ...defaults, values: [] }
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

/** Reads the price and the availability of a row's variant. */
function readVariant(values: Map<string, string>, currency: string): Partial<ProductVariant> {
  const price = parseMoney(values.get('price') ?? '', currency)
  if (price !== undefined && !(price >= 0)) throw new RowError('price_invalid', `"${values.get('price')}" is no price.`)
  const stock = values.get('availability_status') ?? ''
  // Some shops export the number of items in stock.
  const isCount = /^-?[\d.,]+$/.test(stock)
  const availability = isCount ? (/^[^-]*[1-9]/.test(stock) ? 'in_stock' : 'out_of_stock') : stock
  if (availability && !AVAILABILITIES.includes(availability as Availability))
    throw new RowError('availability_invalid', `"${stock}" is no state of stock.`)
  return {
    ...(price !== undefined && { price_minor: price, currency }),
    ...(availability && { availability_status: availability as Availability }),
  }
}
