import { z } from 'zod'
import { isDescriptionTooLong } from '../fields/description-length'
import type { Product } from '../product'
import type { ProductUpdate } from '../use-product-mutations'

const text = z.string()
const list = z.array(text)
const required = text.trim().min(1)
/** `DescriptionField` shows the error message itself. */
export const descriptionRule = text.refine((description) => !isDescriptionTooLong(description))

export const basicInfoSchema = z.object({
  sku: required,
  name: required,
  category: text,
  brand: text,
  description: descriptionRule,
  aliases: list,
  type: text,
  measure_group: text,
  tags: list,
  keyword: text,
  note: text,
  note_product: text,
})

export type ProductBasicInfoForm = z.infer<typeof basicInfoSchema>

export function basicInfoOf(product: Product): ProductBasicInfoForm {
  const { sku, name, category, brand, description, aliases, retail_details: details = {} } = product
  return {
    sku: sku ?? '',
    name: name ?? '',
    category: category ?? '',
    brand: brand ?? '',
    description: description ?? '',
    aliases: aliases ?? [],
    type: details.type || 'product',
    measure_group: details.measure_group ?? '',
    tags: details.tags ?? [],
    keyword: details.keyword ?? '',
    note: details.note ?? '',
    note_product: details.note_product ?? '',
  }
}

export function basicInfoUpdate(product: Product, form: ProductBasicInfoForm): ProductUpdate {
  const textOrUndefined = (text: string) => text.trim() || undefined
  return {
    sku: form.sku.trim(),
    name: form.name.trim(),
    category: textOrUndefined(form.category),
    brand: textOrUndefined(form.brand),
    description: textOrUndefined(form.description),
    aliases: form.aliases,
    retail_details: {
      // Other systems store further fields there.
      ...product.retail_details,
      type: form.type.trim() || 'product',
      measure_group: form.measure_group.trim(),
      tags: form.tags,
      keyword: form.keyword.trim(),
      note: form.note.trim(),
      note_product: form.note_product.trim(),
    },
    expected_revision: product.revision,
  }
}
