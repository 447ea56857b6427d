import type { Product, ProductMedia, ProductOption, ProductOptionValue } from '../product'

/** Describes what a photo shows, such as "Colour: Red" or the SKU of a variant. Undefined for the whole product. */
export function describeMediaTarget(product: Product, photo: ProductMedia): string | undefined {
  const { scope_kind, option_value_ids, variant_ids } = photo
  if (scope_kind === 'variant') return product.variants.find(({ id }) => id === variant_ids?.[0])?.variant_sku
  if (scope_kind !== 'option_value') return undefined
  return optionValuesOf(product).find(({ value }) => value.id === option_value_ids?.[0])?.label
}

/** All option values of a product, with labels such as "Colour: Red". */
export function optionValuesOf({ options }: Product): { value: ProductOptionValue; label: string }[] {
  const labelOf = (option: ProductOption, value: ProductOptionValue) =>
    `${option.label}: ${value.display_value || value.value}`
  return options.flatMap((option) => option.values.map((value) => ({ value, label: labelOf(option, value) })))
}
