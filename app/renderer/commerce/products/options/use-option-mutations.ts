import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import type { ActiveStatus, OptionKind } from '../product'
import { productKeys, useCatalogChange } from '../use-catalog-change'

export interface OptionBody {
  key: string
  label: string
  kind: OptionKind
  sort_order: number
  values: { value: string; display_value: string; sort_order: number }[]
}

interface OptionUpdate {
  optionId: string
  body: { label: string; status: ActiveStatus; sort_order: number }
}

interface NewOptionValue {
  optionId: string
  body: { value: string; display_value: string; sort_order: number; status: ActiveStatus }
}

interface OptionValueUpdate {
  optionId: string
  valueId: string
  body: { display_value: string; status: ActiveStatus; sort_order: number }
}

/** What changes the options of one product. */
export function useOptionMutations(productId: string) {
  const http = useHttp()
  const options = `/v1/product-catalog/products/${pathSegment(productId)}/options`
  const stale = productKeys(productId)
  const failed = 'optionFailed'
  return {
    createOption: useCatalogChange({
      creates: true,
      send: (body: OptionBody) => http.post(options, body),
      done: 'optionCreated',
      stale,
      failed,
    }),
    updateOption: useCatalogChange({
      send: ({ optionId, body }: OptionUpdate) => http.patch(`${options}/${pathSegment(optionId)}`, body),
      done: 'optionUpdated',
      stale,
      failed,
    }),
    createOptionValue: useCatalogChange({
      creates: true,
      send: ({ optionId, body }: NewOptionValue) => http.post(`${options}/${pathSegment(optionId)}/values`, body),
      done: 'optionValueCreated',
      stale,
      failed,
    }),
    updateOptionValue: useCatalogChange({
      send: ({ optionId, valueId, body }: OptionValueUpdate) =>
        http.patch(`${options}/${pathSegment(optionId)}/values/${pathSegment(valueId)}`, body),
      done: 'optionValueUpdated',
      stale,
      failed,
    }),
  }
}

export type OptionMutations = ReturnType<typeof useOptionMutations>
