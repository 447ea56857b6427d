import { z } from 'zod'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import type { Product } from '../product'
import type { ProductUpdate } from '../use-product-mutations'
import { descriptionRule } from './basic-info'

/** The sales texts of a product. */
export const notesSchema = z.object({
  note: z.string(),
  note_product: z.string(),
  tags: z.string(),
  keyword: z.string(),
  description: descriptionRule,
})

export type ProductNotes = z.infer<typeof notesSchema>

export function notesOf({ description, retail_details: details = {} }: Product): ProductNotes {
  return {
    note: details.note ?? '',
    note_product: details.note_product ?? '',
    tags: joinCommaList(details.tags),
    keyword: details.keyword ?? '',
    description: description ?? '',
  }
}

export function notesUpdate(product: Product, notes: ProductNotes): ProductUpdate {
  const { sku, name, category, brand, aliases, revision, retail_details } = product
  const given = (text: string) => text.trim() || undefined
  const tags = splitCommaList(notes.tags)
  return {
    sku,
    name,
    category,
    brand,
    aliases,
    description: given(notes.description),
    retail_details: {
      ...retail_details,
      note: given(notes.note),
      note_product: given(notes.note_product),
      keyword: given(notes.keyword),
      tags: tags.length > 0 ? tags : undefined,
    },
    expected_revision: revision,
  }
}
