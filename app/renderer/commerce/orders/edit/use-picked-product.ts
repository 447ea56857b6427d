import { useState } from 'react'
import { sellableVariants } from '@/commerce/products/product'
import { useProduct } from '@/commerce/products/use-products'

export type PickedProduct = ReturnType<typeof usePickedProduct>

/** The product whose variants are offered for a new line. Its name stays readable when the list shows others. */
export function usePickedProduct() {
  const [choice, pick] = useState<{ id: string; name: string }>()
  const { data } = useProduct(choice?.id)
  // The former product stays in the cache's answer until the latest is there.
  const product = data && data.id === choice?.id ? { ...data, variants: sellableVariants(data.variants) } : undefined
  return { choice, pick, product }
}
