import { normalizeRows, withoutNulls } from '@/foundation/data/normalize-rows'

/** A product of the workspace's catalogue, as returned by `normalizeProduct`. */
export interface Product {
  id: string
  /** Unique within the workspace. */
  sku: string
  name: string
  category?: string
  brand?: string
  /** For customers and the assistants. */
  description?: string
  /** Other names that customers use for the product. */
  aliases: string[]
  /** `unit` is the unit of measure. */
  attributes: Record<string, string>
  status: ProductStatus
  /**
   * Increased by every change. An update sends the revision that the user has seen, so that the server can detect a
   * conflict.
   */
  revision: number
  created_at: string
  options: ProductOption[]
  /** At most one is the default variant. */
  variants: ProductVariant[]
  media: ProductMedia[]
  readiness: ProductReadiness
  retail_details?: ProductRetailDetails
  /** Only set in the trash, like `status_before_delete`. */
  deleted_at?: string
  status_before_delete?: ProductStatus
}

export type ProductStatus = 'draft' | 'active' | 'inactive' | 'deleted'

/** In the order of the menus. */
export const PRODUCT_TYPES = ['product', 'accessory', 'service', 'LOT'] as const

export interface ProductRetailDetails {
  /** One of `PRODUCT_TYPES`, or another type that was stored by another system. The default is "product". */
  type?: string
  tags?: string[] | null
  measure_group?: string
  keyword?: string
  /** For staff only. */
  note?: string
  /** Printed with orders. */
  note_product?: string
}

/** A property in which the variants of a product differ, such as colour or size. */
export interface ProductOption {
  id: string
  key: string
  label: string
  kind: OptionKind
  sort_order: number
  status: ActiveStatus
  values: ProductOptionValue[]
}

export const OPTION_KINDS = ['color', 'size', 'material', 'custom'] as const
/** Imported options can have other kinds. */
export type OptionKind = (typeof OPTION_KINDS)[number]
export type ActiveStatus = 'active' | 'inactive'

export interface ProductOptionValue {
  id: string
  /** Never changes, because SKUs are made from it. */
  value: string
  /** The label of the value. If it is empty, `value` is shown. */
  display_value?: string
  sort_order: number
  status: ActiveStatus
}

/** What a customer buys: one combination of option values. */
export interface ProductVariant {
  id: string
  variant_sku: string
  barcode?: string | null
  /** In minor units of `currency`: see `foundation/format/minor-money.ts`. */
  price_minor: number
  compare_at_price_minor?: number | null
  currency: string
  availability_status: Availability
  status: ActiveStatus
  /** The variant that is sold as long as the product has no others. */
  is_default: boolean
  attributes: Record<string, unknown>
  selected_options: SelectedOption[]
  revision: number
  retail_details?: VariantRetailDetails
}

/** The variants that customers can choose from. The default variant is only one of them if there are no others. */
export function sellableVariants(variants: ProductVariant[]): ProductVariant[] {
  const ofOptions = variants.filter(({ is_default }) => !is_default)
  return ofOptions.length > 0 ? ofOptions : variants
}

export const AVAILABILITIES = ['in_stock', 'low_stock', 'out_of_stock', 'preorder', 'unavailable'] as const
export type Availability = (typeof AVAILABILITIES)[number]

interface SelectedOption {
  option_value_id: string
  value: string
}

/** Prices are in major units of the variant's currency, such as 19.99 for $19.99. */
export interface VariantRetailDetails {
  price_at_counter?: number
  last_imported_price?: number
  /** Grams. */
  weight?: number
  custom_id?: string
  /** Centimetres. */
  size?: { length: number; width: number; height: number }
  wholesale_price?: WholesaleTier[] | null
  is_hidden?: boolean
}

/** The price per piece for a purchase of at least `quantity` pieces. */
export interface WholesaleTier {
  quantity: number
  price: number
}

/** A photo of the product. */
export interface ProductMedia {
  id: string
  role: MediaRole
  scope_kind: MediaScope
  option_value_ids?: string[] | null
  variant_ids?: string[] | null
  alt_text?: string
  delivery_policy: MediaPolicy
  status: ActiveStatus
  sort_order: number
  revision: number
}

export const MEDIA_ROLES = ['primary', 'gallery', 'detail', 'swatch', 'size_chart'] as const
export type MediaRole = (typeof MEDIA_ROLES)[number]
/** A photo shows the whole product, all variants with an option value, or a single variant. */
export const MEDIA_SCOPES = ['product', 'option_value', 'variant'] as const
export type MediaScope = (typeof MEDIA_SCOPES)[number]
/** Whether the assistants may send it to customers. */
export type MediaPolicy = 'external_allowed' | 'internal_only'

/** Whether the product can be published, as determined by the server. */
export interface ProductReadiness {
  ready: boolean
  issues: { code: string }[]
}

/** Adds defaults for empty fields, which the server omits or sends as null. */
export function normalizeProduct(sent: Product): Product {
  const product = withoutNulls(sent)
  return {
    ...product,
    name: product.name ?? product.sku,
    status: product.status ?? 'draft',
    aliases: product.aliases ?? [],
    attributes: product.attributes ?? {},
    options: normalizeRows(product.options, { label: '' }).map((option) => ({
      ...option,
      values: normalizeRows(option.values, { value: '' }),
    })),
    variants: normalizeRows(product.variants, {
      variant_sku: '',
      price_minor: 0,
      attributes: {},
      selected_options: [],
    }).map((variant) => ({
      ...variant,
      // For `undefined` the formatters use VND, but not for an empty string. VND isn't filled in here, because a
      // variant without a currency can't be sold.
      currency: (variant.currency || undefined) as string,
      retail_details: withZeros(variant.retail_details),
    })),
    media: normalizeRows(product.media, { scope_kind: 'product' }).map((photo) => ({
      ...photo,
      option_value_ids: photo.option_value_ids ?? [],
      variant_ids: photo.variant_ids ?? [],
    })),
    readiness: { ready: product.readiness?.ready ?? false, issues: product.readiness?.issues ?? [] },
  }
}

const NO_SIZE = { length: 0, width: 0, height: 0 }

/** The server may omit zeros in sizes and wholesale prices. */
function withZeros(details: VariantRetailDetails | undefined): VariantRetailDetails | undefined {
  if (!details) return undefined
  const { size, wholesale_price } = details
  return {
    ...details,
    ...(size && { size: { ...NO_SIZE, ...size } }),
    ...(wholesale_price && { wholesale_price: normalizeRows(wholesale_price, { quantity: 0, price: 0 }) }),
  }
}
