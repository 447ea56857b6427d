import { z } from 'zod'
import type { Product } from '../product'
import type { ProductUpdate } from '../use-product-mutations'
import { descriptionRule } from './basic-info'

export const notesSchema = z.object({
  note: z.string(),
  note_product: z.string(),
  tags: z.array(z.string()),
  keyword: z.string(),
  description: descriptionRule,
})

type ProductNotes = z.infer<typeof notesSchema>

export function notesOf({ description, retail_details: details = {} }: Product): ProductNotes {
  return {
    note: details.note ?? '',
    note_product: details.note_product ?? '',
    tags: details.tags ?? [],
    keyword: details.keyword ?? '',
    description: description ?? '',
  }
}

export function notesUpdate(product: Product, notes: ProductNotes): ProductUpdate {
  const { sku, name, category, brand, aliases, revision, retail_details } = product
  const textOrUndefined = (text: string) => text.trim() || undefined
  return {
    sku,
    name,
    category,
    brand,
    aliases,
    description: textOrUndefined(notes.description),
    retail_details: {
      ...retail_details,
      note: textOrUndefined(notes.note),
      note_product: textOrUndefined(notes.note_product),
      keyword: textOrUndefined(notes.keyword),
      tags: notes.tags.length > 0 ? notes.tags : undefined,
    },
    expected_revision: revision,
  }
}
