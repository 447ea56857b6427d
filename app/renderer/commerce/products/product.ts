import { filledRows, withoutNulls } from '@/foundation/data/without-nulls'

/** A product of the workspace's catalogue, as `normalizeProduct` gives it. */
export interface Product {
  id: string
  /** Unique within the workspace. */
  sku: string
  name: string
  category?: string
  brand?: string
  /** For customers and the assistants. */
  description?: string
  /** Other names under which people ask for it. */
  aliases: string[]
  /** `unit` is the unit of measure. */
  attributes: Record<string, string>
  status: ProductStatus
  /** Raised by every change; a change of the product sends the one that the user saw. */
  revision: number
  created_at: string
  options: ProductOption[]
  /** At most one is the default variant. */
  variants: ProductVariant[]
  media: ProductMedia[]
  readiness: ProductReadiness
  retail_details?: ProductRetailDetails
  /** These two only in the trash. */
  deleted_at?: string
  status_before_delete?: ProductStatus
}

export type ProductStatus = 'draft' | 'active' | 'inactive' | 'deleted'

/** Types of product in the order of every menu. */
export const PRODUCT_TYPES = ['product', 'accessory', 'service', 'LOT'] as const

export interface ProductRetailDetails {
  /** One of `PRODUCT_TYPES`; "product" when absent. Another system may have stored any other. */
  type?: string
  tags?: string[] | null
  measure_group?: string
  keyword?: string
  /** For staff only. */
  note?: string
  /** Printed with orders. */
  note_product?: string
}

/** What a product comes in: a colour, a size. */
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
/** An import may bring others. */
export type OptionKind = (typeof OPTION_KINDS)[number]
export type ActiveStatus = 'active' | 'inactive'

export interface ProductOptionValue {
  id: string
  /** Stays as it was entered first; SKUs are made from it. */
  value: string
  /** What people read; `value` when empty. */
  display_value?: string
  sort_order: number
  status: ActiveStatus
}

/** What a customer buys: one combination of option values. */
export interface ProductVariant {
  id: string
  variant_sku: string
  barcode?: string | null
  /** Whole smallest units of `currency`: see `foundation/format/minor-money.ts`. */
  price_minor: number
  compare_at_price_minor?: number | null
  currency: string
  availability_status: Availability
  status: ActiveStatus
  /** Sold while the product has no variants by options. */
  is_default: boolean
  attributes: Record<string, unknown>
  selected_options: SelectedOption[]
  revision: number
  retail_details?: VariantRetailDetails
}

/** Those that customers choose from: the default variant only stands in for others. */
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

/** Its prices are kept as people type them, 19.99 for $19.99, in the variant's currency. */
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

/** The price of one when at least `quantity` are bought. */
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
/** What the photo shows: any variant, those with one option value, or one exactly. */
export const MEDIA_SCOPES = ['product', 'option_value', 'variant'] as const
export type MediaScope = (typeof MEDIA_SCOPES)[number]
/** Whether the assistants may send it to customers. */
export type MediaPolicy = 'external_allowed' | 'internal_only'

/** Whether the product may be published, as the server judges. */
export interface ProductReadiness {
  ready: boolean
  issues: { code: string }[]
}

/** Fills in what the server leaves out, or sends as null, when it is empty. */
export function normalizeProduct(sent: Product): Product {
  const product = withoutNulls(sent)
  return {
    ...product,
    name: product.name ?? product.sku,
    status: product.status ?? 'draft',
    aliases: product.aliases ?? [],
    attributes: product.attributes ?? {},
    options: filledRows(product.options, { label: '' }).map((option) => ({
      ...option,
      values: filledRows(option.values, { value: '' }),
    })),
    variants: filledRows(product.variants, {
      variant_sku: '',
      price_minor: 0,
      attributes: {},
      selected_options: [],
    }).map((variant) => ({
      ...variant,
      // Without one sums read as đồng, but not with an empty one; and nothing without one is for sale.
      currency: (variant.currency || undefined) as string,
      retail_details: withZeros(variant.retail_details),
    })),
    media: filledRows(product.media, { scope_kind: 'product' }).map((photo) => ({
      ...photo,
      option_value_ids: photo.option_value_ids ?? [],
      variant_ids: photo.variant_ids ?? [],
    })),
    readiness: { ready: product.readiness?.ready ?? false, issues: product.readiness?.issues ?? [] },
  }
}

const NO_SIZE = { length: 0, width: 0, height: 0 }

/** Of a size and of wholesale prices the server may leave out what is 0. */
function withZeros(details: VariantRetailDetails | undefined): VariantRetailDetails | undefined {
  if (!details) return undefined
  const { size, wholesale_price } = details
  return {
    ...details,
    ...(size && { size: { ...NO_SIZE, ...size } }),
    ...(wholesale_price && { wholesale_price: filledRows(wholesale_price, { quantity: 0, price: 0 }) }),
  }
}
