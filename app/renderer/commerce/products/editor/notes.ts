import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import type { Product } from '../product'
import type { ProductUpdate } from '../use-product-mutations'

/** The sales texts of a product. */
export interface ProductNotes extends Record<string, string> {
  note: string
  note_product: string
  tags: string
  keyword: string
  description: string
}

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
