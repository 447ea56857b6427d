import { useState } from 'react'
import { sellableVariants } from '@/commerce/products/product'
import { useProduct } from '@/commerce/products/use-products'

export type PickedProduct = ReturnType<typeof usePickedProduct>

interface PickedChoice {
  id: string
  /** Shown when the latest search doesn't contain the product. */
  name: string
  variantId?: string
  /** The variant was added as an order line, and no other one was chosen since. */
  isAdded?: boolean
}

/** The product whose variants are offered for a new line. */
export function usePickedProduct() {
  const [choice, pick] = useState<PickedChoice>()
  const { data } = useProduct(choice?.id)
  // `useProduct` returns the previous product until the new one is loaded.
  const product = data && data.id === choice?.id ? { ...data, variants: sellableVariants(data.variants) } : undefined
  return { choice, pick, product, hasPendingLine: !!choice && !choice.isAdded }
}
