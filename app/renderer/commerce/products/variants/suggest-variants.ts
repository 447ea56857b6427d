import type { ProductOption, ProductOptionValue, ProductVariant } from '../product'

/** One value of each option, with a SKU for the variant that combines them. */
interface VariantCombination {
  /** "Red / M" */
  combination_label: string
  suggested_sku: string
  /** In the order of the options. */
  option_value_ids: string[]
  /** The product already has this variant. */
  is_existing: boolean
}

const MAX_COMBINATIONS = 100
const MAX_SKU_LENGTH = 100
const MAX_SEGMENT_LENGTH = 6

/**
 * Returns all combinations of a product's active option values, up to 100, with a unique SKU for each. There are none
 * if an active option has no active value.
 */
export function suggestVariantCombinations(
  options: readonly ProductOption[],
  productSku: string | undefined,
  variants: readonly ProductVariant[] = [],
): VariantCombination[] {
  const choices = activeOptions(options).map(({ values }) => values)
  if (choices.length === 0 || choices.some((values) => values.length === 0)) return []

  const taken = new Set(variants.filter((one) => one.variant_sku).map((one) => normalizeSkuKey(one.variant_sku)))
  const existing = new Map(
    variants
      .filter(({ is_default, selected_options }) => !is_default && selected_options.length > 0)
      .map((variant) => [keyOf(variant.selected_options.map((option) => option.option_value_id)), variant]),
  )
  return combine(choices).map((values) => {
    const ids = values.map(({ id }) => id)
    const variant = existing.get(keyOf(ids))
    const sku = variant?.variant_sku || freeSku(skuOf(productSku, values), taken)
    taken.add(normalizeSkuKey(sku))
    return {
      combination_label: values.map((one) => one.display_value || one.value).join(' / '),
      suggested_sku: sku,
      option_value_ids: ids,
      is_existing: variant !== undefined,
    }
  })
}

/** The active options, with their active values only. */
export function activeOptions(options: readonly ProductOption[]): ProductOption[] {
  const isActive = ({ status }: { status: string }) => status !== 'inactive'
  return options.filter(isActive).map((option) => ({ ...option, values: option.values.filter(isActive) }))
}

/**
 * The values of the last option change fastest. The limit applies at each step, because a few options can have
 * thousands of combinations.
 */
function combine(choices: ProductOptionValue[][]): ProductOptionValue[][] {
  return choices.reduceRight<ProductOptionValue[][]>(
    (rest, values) => values.flatMap((value) => rest.map((others) => [value, ...others])).slice(0, MAX_COMBINATIONS),
    [[]],
  )
}

const keyOf = (valueIds: string[]) => [...valueIds].sort().join('|')

function skuOf(productSku: string | undefined, values: ProductOptionValue[]): string {
  const segments = values.map(skuSegment).filter((segment) => segment !== '')
  const parts = [productSku?.trim() || 'SKU', ...(segments.length > 0 ? segments : ['VAR'])]
  return parts.join('-').slice(0, MAX_SKU_LENGTH)
}

function freeSku(wanted: string, taken: Set<string>): string {
  let sku = wanted
  for (let count = 2; taken.has(normalizeSkuKey(sku)); count += 1) sku = appendSkuSuffix(wanted, `-${count}`)
  return sku
}

/** "Xanh lá" becomes "XANHLA". */
function skuSegment({ value, display_value = '' }: Pick<ProductOptionValue, 'value' | 'display_value'>): string {
  return (value || display_value)
    .trim()
    .replace(/đ/gi, 'D')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, MAX_SEGMENT_LENGTH)
}

export function appendSkuSuffix(base: string, suffix: string, limit = MAX_SKU_LENGTH): string {
  return base.slice(0, Math.max(1, limit - suffix.length)) + suffix
}

/** Two SKUs with the same key count as duplicates. */
function normalizeSkuKey(sku: string | null | undefined): string {
  return (sku ?? '').trim().normalize('NFKC').toUpperCase().toLowerCase()
}
