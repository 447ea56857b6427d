import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import type { Product } from '../product'
import type { ProductUpdate } from '../use-product-mutations'

/** The texts of a product that its first card edits. */
export interface ProductBasicInfoForm extends Record<string, string> {
  sku: string
  name: string
  category: string
  brand: string
  description: string
  aliases: string
  type: string
  measure_group: string
  tags: string
  keyword: string
  note: string
  note_product: string
}

export function basicInfoOf(product: Product): ProductBasicInfoForm {
  const { sku, name, category, brand, description, aliases, retail_details: details = {} } = product
  return {
    sku: sku ?? '',
    name: name ?? '',
    category: category ?? '',
    brand: brand ?? '',
    description: description ?? '',
    aliases: joinCommaList(aliases),
    type: details.type || 'product',
    measure_group: details.measure_group ?? '',
    tags: joinCommaList(details.tags),
    keyword: details.keyword ?? '',
    note: details.note ?? '',
    note_product: details.note_product ?? '',
  }
}

export function basicInfoUpdate(product: Product, form: ProductBasicInfoForm): ProductUpdate {
  const given = (text: string) => text.trim() || undefined
  return {
    sku: form.sku.trim(),
    name: form.name.trim(),
    category: given(form.category),
    brand: given(form.brand),
    description: given(form.description),
    aliases: splitCommaList(form.aliases),
    retail_details: {
      // Other systems keep further details there.
      ...product.retail_details,
      type: form.type.trim() || 'product',
      measure_group: form.measure_group.trim(),
      tags: splitCommaList(form.tags),
      keyword: form.keyword.trim(),
      note: form.note.trim(),
      note_product: form.note_product.trim(),
    },
    expected_revision: product.revision,
  }
}
