import { translator } from '@/foundation/texts/translator'

/** The possible targets of a column, besides variant options. In the order of the menu. */
export const IMPORT_TARGET_FIELDS = [
  'product_sku',
  'product_name',
  'variant_sku',
  'price',
  'category',
  'brand',
  'description',
  'availability_status',
  'image_urls',
  'aliases',
  'image_keys',
] as const

/** The target of a variant option is this prefix and the key of the option, such as "option:color". */
export const OPTION_PREFIX = 'option:'
export const COMMON_IMPORT_OPTIONS = ['color', 'size', 'material', 'style']

/** The menu item for columns that aren't imported. */
export const UNMAPPED = 'unmapped'

const MERGEABLE_IMPORT_FIELDS = ['description', 'aliases', 'image_urls', 'image_keys', 'category', 'brand']
const SINGLE_COLUMN_IMPORT_FIELDS = ['product_sku', 'product_name', 'variant_sku', 'price', 'availability_status']

/** Whether several columns may have this target. The server joins their values. */
export const isMergeableTarget = (target: string | undefined) => MERGEABLE_IMPORT_FIELDS.includes(target ?? '')

export const isSingleColumnTarget = (target = '') =>
  SINGLE_COLUMN_IMPORT_FIELDS.includes(target) || target.startsWith(OPTION_PREFIX)

export function describeImportTarget(target: string | undefined): string {
  if (!target || target === UNMAPPED) return translator.t('product-catalog:import.unmapped')
  if (!target.startsWith(OPTION_PREFIX)) return translator.tOr(`product-catalog:import.columns.${target}`, target)
  const key = target.slice(OPTION_PREFIX.length)
  const name = COMMON_IMPORT_OPTIONS.includes(key)
    ? translator.tOr(`product-catalog:import.commonOptions.${key}`, key)
    : key
  return translator.t('product-catalog:import.optionPrefix', { name })
}

/** "  Cup Size " becomes "cup_size". */
export function normalizeCustomOptionKey(text: string): string {
  return text.trim().toLowerCase().replace(/\s+/g, '_')
}
