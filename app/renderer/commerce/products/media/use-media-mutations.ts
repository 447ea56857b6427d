import { useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import { uploadWithRetry } from '@/foundation/files/upload-media'
import type { ActiveStatus, MediaPolicy, MediaRole, MediaScope, ProductMedia } from '../product'
import { productKeys, productRecord, useCatalogMutation } from '../use-catalog-mutation'
import { loadProduct } from '../use-products'

interface MediaBody {
  media_ref_id: string
  role: MediaRole
  scope_kind: MediaScope
  option_value_ids?: string[]
  variant_ids?: string[]
  sort_order: number
  alt_text: string
  delivery_policy: MediaPolicy
}

export interface PhotoFields {
  role: MediaRole
  alt_text: string
  delivery_policy: MediaPolicy
  status: ActiveStatus
  sort_order: number
}

interface PhotoUpdate {
  /** The version that the user has edited. Its revision is sent along, so that the server can detect a conflict. */
  photo: ProductMedia
  buildFields: (stored: ProductMedia) => PhotoFields
}

const MEDIA = '/v1/product-catalog/media'

/** The mutations of one product's photos. */
export function useMediaMutations(productId: string) {
  const cache = useQueryClient()
  const writes = productRecord(productId)
  const invalidates = productKeys(productId, { withPreviews: true })
  return {
    /** Uploads a photo without assigning it to a product. */
    upload: useCatalogMutation({
      mutationFn: (file: File, { http }) => uploadWithRetry<{ media_ref_id: string }>(http, `${MEDIA}/uploads`, file),
      errorToast: 'uploadFailed',
      nameOf: ({ name }) => name,
    }),
    /** Shows no success toast and invalidates no queries. Call `refresh` after the last photo of a batch. */
    assignMedia: useCatalogMutation({
      mutationFn: (body: MediaBody, { http }) =>
        http.post(`/v1/product-catalog/products/${pathSegment(productId)}/media`, body),
      writes,
      errorToast: 'mediaFailed',
      nameOf: ({ alt_text }) => alt_text,
    }),
    updateMedia: useCatalogMutation({
      mutationFn: ({ photo, buildFields }: PhotoUpdate, { http }) =>
        http.patch(`${MEDIA}/${pathSegment(photo.id)}`, {
          product_id: productId,
          ...buildFields(photo),
          expected_revision: photo.revision,
        }),
      rebase: async ({ photo }, { http }) => ({
        photo: findByIdOrThrow((await loadProduct(http, productId)).media, photo.id),
      }),
      writes,
      invalidates,
      successToast: 'mediaUpdated',
      errorToast: 'mediaFailed',
    }),
    deleteMedia: useCatalogMutation({
      mutationFn: (mediaId: string, { http }) =>
        http.delete(`${MEDIA}/${pathSegment(mediaId)}?product_id=${encodeURIComponent(productId)}`),
      writes,
      invalidates,
      successToast: 'mediaDeleted',
      errorToast: 'mediaDeleteFailed',
    }),
    refresh: () => Promise.all(invalidates.map((queryKey) => cache.invalidateQueries({ queryKey }))),
  }
}

export type MediaMutations = ReturnType<typeof useMediaMutations>
