import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import type { ActiveStatus, OptionKind, ProductOptionValue } from '../product'
import { productKeys, productRecord, useCatalogMutation } from '../use-catalog-mutation'
import { loadProduct } from '../use-products'

export interface OptionBody {
  key: string
  label: string
  kind: OptionKind
  sort_order: number
  values: { value: string; display_value: string; sort_order: number }[]
}

interface OptionUpdate {
  optionId: string
  label: string
}

interface NewOptionValue {
  optionId: string
  body: { value: string; display_value: string; sort_order: number; status: ActiveStatus }
}

interface OptionValueUpdate {
  optionId: string
  valueId: string
  changes: Partial<Pick<ProductOptionValue, 'display_value' | 'status'>>
}

/**
 * The mutations of one product's options. An update has to send the whole option or value, so the stored one is loaded
 * first.
 */
export function useOptionMutations(productId: string) {
  const options = `/v1/product-catalog/products/${pathSegment(productId)}/options`
  const writes = productRecord(productId)
  const invalidates = productKeys(productId)
  const errorToast = 'optionFailed'
  const loadOption = async (http: HttpClient, optionId: string) =>
    findByIdOrThrow((await loadProduct(http, productId)).options, optionId)
  return {
    createOption: useCatalogMutation({
      creates: true,
      mutationFn: (body: OptionBody, { http }) => http.post(options, body),
      successToast: 'optionCreated',
      writes,
      invalidates,
      errorToast,
    }),
    updateOption: useCatalogMutation({
      async mutationFn({ optionId, label }: OptionUpdate, { http }) {
        const { status, sort_order } = await loadOption(http, optionId)
        return http.patch(`${options}/${pathSegment(optionId)}`, { label, status, sort_order })
      },
      successToast: 'optionUpdated',
      writes,
      invalidates,
      errorToast,
    }),
    createOptionValue: useCatalogMutation({
      creates: true,
      mutationFn: ({ optionId, body }: NewOptionValue, { http }) =>
        http.post(`${options}/${pathSegment(optionId)}/values`, body),
      successToast: 'optionValueCreated',
      writes,
      invalidates,
      errorToast,
    }),
    updateOptionValue: useCatalogMutation({
      async mutationFn({ optionId, valueId, changes }: OptionValueUpdate, { http }) {
        const { value, display_value, status, sort_order } = findByIdOrThrow(
          (await loadOption(http, optionId)).values,
          valueId,
        )
        const body = { display_value: display_value || value, status, sort_order, ...changes }
        return http.patch(`${options}/${pathSegment(optionId)}/values/${pathSegment(valueId)}`, body)
      },
      successToast: 'optionValueUpdated',
      writes,
      invalidates,
      errorToast,
    }),
  }
}

export type OptionMutations = ReturnType<typeof useOptionMutations>
