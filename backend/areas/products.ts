import { randomUUID } from 'node:crypto'
import type { MediaScope, Product, ProductMedia, ProductOption, ProductVariant } from '@/commerce/products/product'
import type { BulkOperationResult } from '@/commerce/products/use-product-mutations'
import type { PurgeOperation } from '@/commerce/products/use-products'
import { allow, byId, type Call, defineArea, type Handler, notFound, RequestError, samplesFor } from '../area'
import { lotusCoffeeProducts, riverBooksProducts, SHARED_PHOTOS_SKU, type StoredProduct } from '../samples/products'
import { fold } from '../search'

export interface Catalog {
  /** Newest first, including the trash. */
  products: StoredProduct[]
  /** The ids of uploaded photos that aren't assigned to a product yet. */
  uploads: Set<string>
  purges: { id: string; since: number; isBlocked: boolean }[]
  /** The duration of each step of a background operation, in milliseconds. */
  stepMs: number
}

const CATALOG = '/v1/product-catalog'
const MAX_UPLOAD_BYTES = 5 * 1024 * 1024

export const products = defineArea<Catalog>({
  name: 'products',
  seed: (workspace) => ({
    products: samplesFor(workspace, lotusCoffeeProducts, riverBooksProducts),
    uploads: new Set(),
    purges: [],
    stepMs: 2000,
  }),
  routes: {
    [`GET ${CATALOG}/config`]: () => ({ max_upload_bytes: MAX_UPLOAD_BYTES }),
    [`GET ${CATALOG}/products`]: ({ state, query }) => {
      const status = query.get('status') ?? 'all'
      const found = state.products.filter(
        (product) =>
          product.status !== 'deleted' &&
          (status === 'all' || product.status === status) &&
          matchesSearch(product, query),
      )
      return { products: found.slice(0, Math.min(100, Number(query.get('limit') ?? 100))).map(toResponse) }
    },
    [`POST ${CATALOG}/products`]: ({ state, params }) => toResponse(createProduct(state, params)),
    [`GET ${CATALOG}/products/:id`]: ({ state, path }) => toResponse(find(state, path.id)),
    [`PATCH ${CATALOG}/products/:id`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      requireRevision(product, params)
      checkFields(state, params, product)
      const { sku, name, category, brand, description, aliases = [], retail_details } = params
      Object.assign(product, { sku, name, category, brand, description, aliases, retail_details })
      touch(product)
    },
    [`DELETE ${CATALOG}/products/:id`]: allow('admin', ({ state, path, params }) => {
      const product = find(state, path.id)
      requireRevision(product, params)
      if (params.confirmed !== true) throw catalogError('validation_failed')
      moveToTrash(product)
    }),
    [`POST ${CATALOG}/products/:id/publish`]: allow('admin', ({ state, path }) => publish(find(state, path.id))),
    [`POST ${CATALOG}/products/:id/deactivate`]: allow('admin', ({ state, path }) => deactivate(find(state, path.id))),

    [`GET ${CATALOG}/trash`]: ({ state, query }) => {
      const found = state.products
        .filter((product) => product.status === 'deleted' && matchesSearch(product, query))
        .sort((a, b) => (b.deleted_at ?? '').localeCompare(a.deleted_at ?? ''))
      return { products: found.slice(0, 25).map(toResponse) }
    },
    [`POST ${CATALOG}/products/:id/restore`]: allow('viewer', ({ state, path, params }) => {
      const product = findTrashed(state, path.id)
      requireRevision(product, params)
      return { reasons: restore(product), product: toResponse(product) }
    }),
    [`POST ${CATALOG}/products/:id/purge`]: ({ state, path, params }) => {
      const product = findTrashed(state, path.id)
      requireRevision(product, params)
      if (params.sku_confirmation !== product.sku) throw catalogError('validation_failed')
      const purge = { id: randomUUID(), since: Date.now(), isBlocked: product.sku === SHARED_PHOTOS_SKU }
      state.purges.push(purge)
      if (!purge.isBlocked) remove(state, product)
      return purgeOperation(state, purge.id)
    },
    [`GET ${CATALOG}/purge-operations/:id`]: ({ state, path }) => purgeOperation(state, path.id),

    [`POST ${CATALOG}/products/:id/options`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      const { key, label, kind, sort_order, values = [] } = params
      if (!label || values.length === 0) throw catalogError('validation_failed')
      if (product.options.some((option) => option.key === key)) throw catalogError('lifecycle_conflict')
      product.options.push({
        id: randomUUID(),
        key,
        label,
        kind,
        sort_order,
        status: 'active',
        values: values.map((value: object) => ({ ...value, id: randomUUID(), status: 'active' })),
      })
      touch(product)
    },
    [`PATCH ${CATALOG}/products/:id/options/:optionId`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      const { label, status, sort_order } = params
      Object.assign(optionOf(product, path.optionId), { label, status, sort_order })
      touch(product)
    },
    [`POST ${CATALOG}/products/:id/options/:optionId/values`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      const { values } = optionOf(product, path.optionId)
      const { value, display_value, sort_order, status } = params
      if (!value || values.some((one) => one.value === value)) throw catalogError('lifecycle_conflict')
      values.push({ id: randomUUID(), value, display_value, sort_order, status })
      touch(product)
    },
    [`PATCH ${CATALOG}/products/:id/options/:optionId/values/:valueId`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      const value = optionOf(product, path.optionId).values.find(({ id }) => id === path.valueId)
      if (!value) throw notFound('Option value')
      const { display_value, status, sort_order } = params
      Object.assign(value, { display_value, status, sort_order })
      touch(product)
    },

    [`POST ${CATALOG}/products/:id/variants`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      addVariant(state, product, params)
      touch(product)
    },
    [`PATCH ${CATALOG}/products/:id/variants/:variantId`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      const variant = product.variants.find(({ id }) => id === path.variantId)
      if (!variant) throw catalogError('variant_not_found')
      requireRevision(variant, params)
      checkVariant(state, params, variant)
      const { expected_revision, option_value_ids, ...changes } = params
      Object.assign(variant, changes, { revision: variant.revision + 1 })
      touch(product)
    },

    [`POST ${CATALOG}/media/uploads`]: async ({ state, request }) => {
      const file = (await request.formData()).get('file')
      if (!(file instanceof File)) throw catalogError('validation_failed')
      if (file.size > MAX_UPLOAD_BYTES) throw catalogError('upload_too_large')
      if (!isPhoto(new Uint8Array(await file.arrayBuffer()))) throw catalogError('upload_mime_unsupported')
      // Real uploads take a moment, in which the screen shows the progress.
      await new Promise((resolve) => setTimeout(resolve, 300))
      const id = randomUUID()
      state.uploads.add(id)
      return { media_ref_id: id }
    },
    [`POST ${CATALOG}/products/:id/media`]: ({ state, path, params }) => {
      const product = find(state, path.id)
      const { media_ref_id, ...photo } = params
      if (!state.uploads.delete(media_ref_id)) throw catalogError('media_unavailable')
      product.media.push({ ...(photo as ProductMedia), id: media_ref_id, status: 'active', revision: 1 })
      touch(product)
    },
    [`PATCH ${CATALOG}/media/:mediaId`]: ({ state, path, params }) => {
      const product = find(state, params.product_id)
      const photo = photoOf(product, path.mediaId)
      requireRevision(photo, params)
      const { role, alt_text, delivery_policy, status, sort_order } = params
      Object.assign(photo, { role, alt_text, delivery_policy, status, sort_order, revision: photo.revision + 1 })
      touch(product)
    },
    [`DELETE ${CATALOG}/media/:mediaId`]: ({ state, path, query }) => {
      const product = find(state, query.get('product_id') ?? '')
      product.media.splice(product.media.indexOf(photoOf(product, path.mediaId)), 1)
      touch(product)
    },
    [`GET ${CATALOG}/products/:id/media-preview`]: ({ state, path, query }) => {
      const product = find(state, path.id)
      const variant = product.variants.find(({ id }) => id === query.get('variant_id'))
      if (!variant) throw catalogError('variant_not_found')
      return previewMedia(product, variant, query.get('roles')?.split(',') ?? [])
    },

    [`POST ${CATALOG}/products/bulk-activate`]: bulk(publish, 'admin'),
    [`POST ${CATALOG}/products/bulk-deactivate`]: bulk(deactivate, 'admin'),
    [`POST ${CATALOG}/products/bulk-trash`]: bulk(moveToTrash, 'admin'),
    [`POST ${CATALOG}/products/bulk-update`]: bulk((product, { params }) => {
      const { category, ...variantChanges } = params.patch ?? {}
      if (category !== undefined) product.category = category
      for (const variant of product.variants) Object.assign(variant, variantChanges, { revision: variant.revision + 1 })
      touch(product)
    }),
    [`POST ${CATALOG}/products/bulk-restore`]: bulk((product) => void restore(product), 'viewer'),
    [`POST ${CATALOG}/products/bulk-purge`]: bulk((product, { state }) => {
      if (product.sku === SHARED_PHOTOS_SKU) throw catalogError('lifecycle_conflict')
      remove(state, product)
    }),
  },
})

/** Converts a product to the response format: without empty lists, and with the current names of option values. */
export function toResponse(product: StoredProduct): Partial<Product> {
  const issues = issuesOf(product).map((code) => ({ code }))
  const values = new Map(product.options.flatMap((option) => option.values.map((value) => [value.id, value])))
  const variants = product.variants.map((variant) => ({
    ...variant,
    selected_options: variant.selected_options.map(({ option_value_id, value }) => ({
      option_value_id,
      value: values.get(option_value_id)?.display_value || value,
    })),
  }))
  const filled = Object.entries({ ...product, variants }).filter(
    ([, value]) => !(Array.isArray(value) && value.length === 0),
  )
  return { ...Object.fromEntries(filled), readiness: { ready: issues.length === 0, issues } }
}

export function catalogError(code: string): RequestError {
  return new RequestError('INVALID_REQUEST', `product_catalog.${code}`, code.endsWith('conflict') ? 409 : 400)
}

export function find(state: Catalog, id: string | undefined): StoredProduct {
  return byId(state.products, id, 'Product')
}

function findTrashed(state: Catalog, id: string | undefined): StoredProduct {
  const product = find(state, id)
  if (product.status !== 'deleted') throw catalogError('lifecycle_conflict')
  return product
}

export function createProduct(
  state: Catalog,
  params: Call<Catalog>['params'],
  { isChecked = false } = {},
): StoredProduct {
  if (!isChecked) checkFields(state, params)
  const { sku, name, category, brand, description, aliases = [], attributes = {}, retail_details } = params
  const product: StoredProduct = {
    id: randomUUID(),
    sku,
    name,
    category,
    brand,
    description,
    aliases,
    attributes,
    retail_details,
    status: 'draft',
    revision: 1,
    created_at: new Date().toISOString(),
    options: [],
    variants: [],
    media: [],
  }
  product.variants.push({
    id: randomUUID(),
    variant_sku: sku,
    price_minor: 0,
    currency: 'VND',
    availability_status: 'in_stock',
    status: 'active',
    is_default: true,
    attributes: {},
    selected_options: [],
    revision: 1,
  })
  state.products.unshift(product)
  return product
}

export function addVariant(state: Catalog, product: StoredProduct, params: Call<Catalog>['params']) {
  checkVariant(state, params)
  const { option_value_ids = [], ...fields } = params
  const values = product.options.flatMap((option) => option.values)
  const selected = (option_value_ids as string[]).map((id) => {
    const value = values.find((one) => one.id === id)
    if (!value) throw catalogError('validation_failed')
    return { option_value_id: id, value: value.value }
  })
  const combination = (variant: Pick<ProductVariant, 'selected_options'>) =>
    variant.selected_options
      .map((option) => option.option_value_id)
      .sort()
      .join()
  if (
    product.variants.some((one) => !one.is_default && combination(one) === combination({ selected_options: selected }))
  )
    throw catalogError('variant_combination_conflict')
  product.variants.push({
    ...(fields as ProductVariant),
    id: randomUUID(),
    is_default: false,
    selected_options: selected,
    revision: 1,
  })
}

export function touch(product: StoredProduct) {
  product.revision += 1
}

const skuKey = (sku: unknown) =>
  String(sku ?? '')
    .trim()
    .toLowerCase()

function checkFields(state: Catalog, params: Call<Catalog>['params'], stored?: StoredProduct) {
  if (!skuKey(params.sku) || !String(params.name ?? '').trim()) throw catalogError('validation_failed')
  if ([...String(params.description ?? '')].length > 5000)
    throw new RequestError('INVALID_REQUEST', 'description must contain at most 5000 characters')
  if (state.products.some((one) => one !== stored && skuKey(one.sku) === skuKey(params.sku)))
    throw catalogError('sku_conflict')
}

function checkVariant(state: Catalog, params: Call<Catalog>['params'], stored?: ProductVariant) {
  const { variant_sku, price_minor } = params
  if (!skuKey(variant_sku) || !Number.isSafeInteger(price_minor) || price_minor < 0)
    throw catalogError('validation_failed')
  const isUsed = state.products.some(({ variants }) =>
    variants.some((one) => one !== stored && skuKey(one.variant_sku) === skuKey(variant_sku)),
  )
  if (isUsed) throw catalogError('variant_sku_conflict')
}

function requireRevision({ revision }: { revision: number }, { expected_revision }: Call<Catalog>['params']) {
  if (expected_revision !== revision) throw catalogError('revision_conflict')
}

function optionOf(product: StoredProduct, id: string | undefined): ProductOption {
  return byId(product.options, id, 'Option')
}

function photoOf(product: StoredProduct, id: string | undefined): ProductMedia {
  const photo = product.media.find((one) => one.id === id)
  if (!photo) throw catalogError('media_unavailable')
  return photo
}

function matchesSearch({ sku, name, brand, variants }: StoredProduct, query: URLSearchParams): boolean {
  const codes = variants.flatMap(({ variant_sku, barcode }) => [variant_sku, barcode])
  return fold([sku, name, brand, ...codes].join('\n')).includes(fold(query.get('search') ?? ''))
}

function issuesOf({ sku, name, variants, media }: StoredProduct): string[] {
  const optionVariants = variants.filter(({ is_default }) => !is_default)
  const sold = (optionVariants.length > 0 ? optionVariants : variants).filter(({ status }) => status === 'active')
  const primary = media.filter(({ role, status }) => role === 'primary' && status === 'active')
  const issues = {
    product_fields_required: !sku || !name,
    variant_required: sold.length === 0,
    variant_sku_required: sold.some(({ variant_sku }) => !variant_sku),
    variant_price_required: sold.some(({ price_minor }) => !(price_minor > 0)),
    currency_invalid: sold.some(({ currency }) => !/^[A-Z]{3}$/.test(currency)),
    primary_media_required: primary.length === 0,
    primary_media_not_external:
      primary.length > 0 && !primary.some(({ delivery_policy }) => delivery_policy === 'external_allowed'),
  }
  return Object.entries(issues).flatMap(([code, isOpen]) => (isOpen ? [code] : []))
}

function publish(product: StoredProduct) {
  if (product.status === 'deleted') throw catalogError('lifecycle_conflict')
  if (issuesOf(product).length > 0) throw catalogError('publish_not_ready')
  product.status = 'active'
  touch(product)
}

function deactivate(product: StoredProduct) {
  if (product.status === 'deleted') throw catalogError('lifecycle_conflict')
  product.status = 'inactive'
  touch(product)
}

function moveToTrash(product: StoredProduct) {
  if (product.status === 'deleted') throw catalogError('lifecycle_conflict')
  Object.assign(product, {
    status: 'deleted',
    status_before_delete: product.status,
    deleted_at: new Date().toISOString(),
  })
  touch(product)
}

/** Restores a product from the trash. Returns the issues that prevent it from being active again. */
function restore(product: StoredProduct): string[] {
  const reasons = product.status_before_delete === 'active' ? issuesOf(product) : []
  product.status = reasons.length > 0 ? 'inactive' : (product.status_before_delete ?? 'inactive')
  product.status_before_delete = product.deleted_at = undefined
  touch(product)
  return reasons
}

function remove(state: Catalog, product: StoredProduct) {
  state.products.splice(state.products.indexOf(product), 1)
}

function purgeOperation({ purges, stepMs }: Catalog, id: string | undefined): PurgeOperation {
  const purge = byId(purges, id, 'Operation')
  if (purge.isBlocked) return { id: purge.id, status: 'blocked', blocked_reference_count: 3 }
  const steps = ['pending', 'running'] as const
  return { id: purge.id, status: steps[Math.floor((Date.now() - purge.since) / stepMs)] ?? 'completed' }
}

/** Creates a handler that applies `act` to several products, and returns an error code for each that failed. */
function bulk(
  action: (product: StoredProduct, call: Call<Catalog>) => void,
  role: 'viewer' | 'operator' | 'admin' = 'operator',
): Handler<Catalog> {
  return allow(role, (call): BulkOperationResult => {
    const ids: string[] = call.params.product_ids ?? []
    const items = ids.map((product_id) => {
      try {
        const product = find(call.state, product_id)
        const confirmed = call.params.items?.find((item: { product_id: string }) => item.product_id === product_id)
        if (confirmed) requireRevision(product, confirmed)
        action(product, call)
        return { product_id }
      } catch (error) {
        if (!(error instanceof RequestError)) throw error
        return { product_id, error_code: error.message.replace('product_catalog.', '') }
      }
    })
    const failed = items.filter((item) => item.error_code).length
    return {
      status: failed > 0 ? 'partial' : 'completed',
      succeeded: items.length - failed,
      total: items.length,
      failed,
      items,
    }
  })
}

/** Returns the photos of the variant. If it has none, those of its option values, or else those of the product. */
function previewMedia(product: StoredProduct, variant: ProductVariant, roles: string[]) {
  const sendable = product.media.filter(
    ({ status, delivery_policy, role }) =>
      status === 'active' && delivery_policy === 'external_allowed' && (roles.length === 0 || roles.includes(role)),
  )
  const valueIds = variant.selected_options.map(({ option_value_id }) => option_value_id)
  const mediaByScope: Record<MediaScope, ProductMedia[]> = {
    variant: sendable.filter(({ variant_ids }) => variant_ids?.includes(variant.id)),
    option_value: sendable.filter(({ option_value_ids }) => option_value_ids?.some((id) => valueIds.includes(id))),
    product: sendable.filter(({ scope_kind }) => scope_kind === 'product'),
  }
  const scope =
    (['variant', 'option_value', 'product'] as const).find((one) => mediaByScope[one].length > 0) ?? 'product'
  const resolution = mediaByScope[scope].length === 0 ? 'none' : scope === 'variant' ? 'exact' : 'inherited'
  return { items: mediaByScope[scope].map(({ id }) => ({ id })), selected_scope: scope, resolution }
}

function isPhoto(bytes: Uint8Array): boolean {
  const begins = (text: string, at = 0) =>
    [...text].every((letter, index) => bytes[at + index] === letter.charCodeAt(0))
  return begins('\xff\xd8\xff') || begins('\x89PNG') || (begins('RIFF') && begins('WEBP', 8))
}
