import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { rowOf } from '@/foundation/data/row-of'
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
  const stale = productKeys(productId)
  const failed = 'optionFailed'
  const stored = async (http: HttpClient, optionId: string) =>
    rowOf((await loadProduct(http, productId)).options, optionId)
  return {
    createOption: useCatalogMutation({
      creates: true,
      send: (body: OptionBody, { http }) => http.post(options, body),
      done: 'optionCreated',
      writes,
      stale,
      failed,
    }),
    updateOption: useCatalogMutation({
      async send({ optionId, label }: OptionUpdate, { http }) {
        const { status, sort_order } = await stored(http, optionId)
        return http.patch(`${options}/${pathSegment(optionId)}`, { label, status, sort_order })
      },
      done: 'optionUpdated',
      writes,
      stale,
      failed,
    }),
    createOptionValue: useCatalogMutation({
      creates: true,
      send: ({ optionId, body }: NewOptionValue, { http }) =>
        http.post(`${options}/${pathSegment(optionId)}/values`, body),
      done: 'optionValueCreated',
      writes,
      stale,
      failed,
    }),
    updateOptionValue: useCatalogMutation({
      async send({ optionId, valueId, changes }: OptionValueUpdate, { http }) {
        const { value, display_value, status, sort_order } = rowOf((await stored(http, optionId)).values, valueId)
        const body = { display_value: display_value || value, status, sort_order, ...changes }
        return http.patch(`${options}/${pathSegment(optionId)}/values/${pathSegment(valueId)}`, body)
      },
      done: 'optionValueUpdated',
      writes,
      stale,
      failed,
    }),
  }
}

export type OptionMutations = ReturnType<typeof useOptionMutations>
