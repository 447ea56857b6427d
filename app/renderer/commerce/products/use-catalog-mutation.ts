import type { QueryKey } from '@tanstack/react-query'
import { type AppMutationOptions, useAppMutation } from '@/foundation/data/use-app-mutation'
import { type TextNamespaces, translator } from '@/foundation/texts/translator'
import { catalogKeys } from './catalog-keys'
import { productCatalogErrorText } from './product-errors'

export type CatalogToast = keyof TextNamespaces['product-catalog']['toast']

interface CatalogMutationOptions<Input, Result>
  extends Omit<AppMutationOptions<Input, Result>, 'successToast' | 'errorToast'> {
  /** The toast after a success. By default there is none. */
  successToast?: CatalogToast | ((result: Result, input: Input) => CatalogToast | undefined)
  errorToast: CatalogToast
  /** The name to show before the error message, for requests that are sent for several items at once. */
  nameOf?: (input: Input) => string
}

/**
 * A `useAppMutation` for the catalogue. Its toasts are given as text keys, and errors show the catalogue's own
 * messages.
 */
export function useCatalogMutation<Input = void, Result = unknown>(options: CatalogMutationOptions<Input, Result>) {
  const { successToast, errorToast, nameOf, ...mutation } = options
  return useAppMutation<Input, Result>({
    ...mutation,
    successToast(result, input) {
      const text = typeof successToast === 'function' ? successToast(result, input) : successToast
      return text && translator.t(`product-catalog:toast.${text}`)
    },
    errorToast(failure, input) {
      const [title, reason] = catalogErrorToast(errorToast)(failure)
      return [title, nameOf ? `${nameOf(input)}: ${reason}` : reason]
    },
  })
}

/** Returns the toast for a failed request: a heading and the error message of the catalogue. */
export function catalogErrorToast(heading: CatalogToast) {
  return (failure: Error): [string, string] => [
    translator.t(`product-catalog:toast.${heading}`),
    productCatalogErrorText(failure),
  ]
}

/** The `writes` key of mutations that change a single product. */
export function productRecord(productId: string): QueryKey {
  return ['product', productId]
}

/**
 * The query keys to invalidate after a change of a product: the lists, the product and, if needed, its photo previews.
 */
export function productKeys(productId: string, { withPreviews = false } = {}): readonly QueryKey[] {
  const { teamProducts, product, previews } = catalogKeys
  return [teamProducts, product(productId), ...(withPreviews ? [previews(productId)] : [])]
}
