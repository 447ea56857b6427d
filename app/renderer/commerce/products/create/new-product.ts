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
  const textOrUndefined = (text: string) => text.trim() || undefined
  const unit = textOrUndefined(values.unit)
  return {
    sku: textOrUndefined(values.sku) ?? `SP${String(serverTime()).slice(-6)}`,
    name: values.name.trim(),
    category: textOrUndefined(values.category),
    brand: textOrUndefined(values.brand),
    description: textOrUndefined(values.description),
    aliases: [],
    attributes: unit ? { unit } : {},
    retail_details: {
      type: values.type,
      tags: values.tags.length > 0 ? values.tags : undefined,
      measure_group: unit,
      note: textOrUndefined(values.note),
      note_product: textOrUndefined(values.note_product),
    },
  }
}
