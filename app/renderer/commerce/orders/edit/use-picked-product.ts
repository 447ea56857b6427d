import { useState } from 'react'
import { sellableVariants } from '@/commerce/products/product'
import { useProduct } from '@/commerce/products/use-products'

export type PickedProduct = ReturnType<typeof usePickedProduct>

interface PickedChoice {
  id: string
  /** Stays readable when the list shows others. */
  name: string
  variantId?: string
  /** A line was made of it, and nothing was chosen since. */
  isAdded?: boolean
}

/** The product whose variants are offered for a new line. */
export function usePickedProduct() {
  const [choice, pick] = useState<PickedChoice>()
  const { data } = useProduct(choice?.id)
  // The former product stays in the cache's answer until the latest is there.
  const product = data && data.id === choice?.id ? { ...data, variants: sellableVariants(data.variants) } : undefined
  return { choice, pick, product, isWaiting: !!choice && !choice.isAdded }
}
