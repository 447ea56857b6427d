import type { QueryKey } from '@tanstack/react-query'
import { type ChangeOptions, useChange } from '@/foundation/data/use-change'
import { type TextNamespaces, translator } from '@/foundation/texts/translator'
import { catalogKeys } from './catalog-keys'
import { productCatalogErrorText } from './product-errors'

export type CatalogToast = keyof TextNamespaces['product-catalog']['toast']

interface CatalogChangeOptions<Input, Result> extends Omit<ChangeOptions<Input, Result>, 'done' | 'failed'> {
  /** The text of the toast after a success; none without it. */
  done?: CatalogToast | ((result: Result, input: Input) => CatalogToast | undefined)
  failed: CatalogToast
  /** Names the one of several that a failure is about. */
  nameOf?: (input: Input) => string
}

/** A change of the catalogue, whose refusals are told in the catalogue's own words. */
export function useCatalogChange<Input = void, Result = unknown>(options: CatalogChangeOptions<Input, Result>) {
  const { done, failed, nameOf, ...change } = options
  return useChange<Input, Result>({
    ...change,
    done(result, input) {
      const text = typeof done === 'function' ? done(result, input) : done
      return text && translator.t(`product-catalog:toast.${text}`)
    },
    failed(failure, input) {
      const [title, reason] = catalogFailure(failed)(failure)
      return [title, nameOf ? `${nameOf(input)}: ${reason}` : reason]
    },
  })
}

/** Words a failure for its toast. */
export function catalogFailure(heading: CatalogToast) {
  return (failure: Error): [string, string] => [
    translator.t(`product-catalog:toast.${heading}`),
    productCatalogErrorText(failure),
  ]
}

/** The record that changes of a product name in `writes`. */
export function productRecord(productId: string): QueryKey {
  return ['product', productId]
}

/** What shows something of one product: the lists, the product, and with its photos also the previews of them. */
export function productKeys(productId: string, { withPreviews = false } = {}): readonly QueryKey[] {
  const { teamProducts, product, previews } = catalogKeys
  return [teamProducts, product(productId), ...(withPreviews ? [previews(productId)] : [])]
}
