import { useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import type { ActiveStatus, MediaPolicy, MediaRole, MediaScope } from '../product'
import { productKeys, useCatalogChange } from '../use-catalog-change'

export interface MediaBody {
  media_ref_id: string
  role: MediaRole
  scope_kind: MediaScope
  option_value_ids?: string[]
  variant_ids?: string[]
  sort_order: number
  alt_text: string
  delivery_policy: MediaPolicy
}

export interface MediaUpdate {
  role: MediaRole
  alt_text: string
  delivery_policy: MediaPolicy
  status: ActiveStatus
  sort_order: number
  expected_revision: number
}

const MEDIA = '/v1/product-catalog/media'

/** What changes the photos of one product. */
export function useMediaMutations(productId: string) {
  const cache = useQueryClient()
  const stale = productKeys(productId, { withPreviews: true })
  return {
    /** Gives a photo to the server, which no product has yet. */
    upload: useCatalogChange({
      send: (file: File, { http }) => {
        const form = new FormData()
        form.append('file', file)
        return http.upload<{ media_ref_id: string }>(`${MEDIA}/uploads`, form)
      },
      failed: 'uploadFailed',
    }),
    /** Says nothing and reads nothing again: a batch calls `refresh` at its end. */
    assignMedia: useCatalogChange({
      send: (body: MediaBody, { http }) =>
        http.post(`/v1/product-catalog/products/${pathSegment(productId)}/media`, body),
      failed: 'mediaFailed',
    }),
    updateMedia: useCatalogChange({
      send: ({ mediaId, body }: { mediaId: string; body: MediaUpdate }, { http }) =>
        http.patch(`${MEDIA}/${pathSegment(mediaId)}`, { product_id: productId, ...body }),
      stale,
      done: 'mediaUpdated',
      failed: 'mediaFailed',
    }),
    deleteMedia: useCatalogChange({
      send: (mediaId: string, { http }) =>
        http.delete(`${MEDIA}/${pathSegment(mediaId)}?product_id=${encodeURIComponent(productId)}`),
      stale,
      done: 'mediaDeleted',
      failed: 'mediaDeleteFailed',
    }),
    refresh: () => Promise.all(stale.map((queryKey) => cache.invalidateQueries({ queryKey }))),
  }
}

export type MediaMutations = ReturnType<typeof useMediaMutations>
