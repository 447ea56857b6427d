import { serverTime } from '@/foundation/connection/server-clock'
import type { PRODUCT_TYPES } from '../product'
import type { ProductBody } from '../use-product-mutations'

export interface NewProductValues {
  name: string
  sku: string
  type: (typeof PRODUCT_TYPES)[number]
  category: string
  brand: string
  unit: string
  tags: string[]
  description: string
  note: string
  note_product: string
}

export const NEW_PRODUCT: NewProductValues = {
  name: '',
  sku: '',
  type: 'product',
  category: '',
  brand: '',
  unit: '',
  tags: [],
  description: '',
  note: '',
  note_product: '',
}

export function toNewProduct(values: NewProductValues): ProductBody {
  const given = (text: string) => text.trim() || undefined
  const unit = given(values.unit)
  return {
    sku: given(values.sku) ?? `SP${String(serverTime()).slice(-6)}`,
    name: values.name.trim(),
    category: given(values.category),
    brand: given(values.brand),
    description: given(values.description),
    aliases: [],
    attributes: unit ? { unit } : {},
    retail_details: {
      type: values.type,
      tags: values.tags.length > 0 ? values.tags : undefined,
      measure_group: unit,
      note: given(values.note),
      note_product: given(values.note_product),
    },
  }
}
