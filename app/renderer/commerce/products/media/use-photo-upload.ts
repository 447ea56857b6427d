import { useState } from 'react'
import { formatBytes } from '@/foundation/format/numbers'
import { guardUntilSettled } from '@/foundation/leaving/leave-guards'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import type { MediaRole, MediaScope, Product } from '../product'
import { useCatalogConfig } from '../use-products'
import { checkPhotos } from './check-photos'
import type { MediaMutations } from './use-media-mutations'

const MEDIA_UPLOAD_WORKERS = 4
const MAX_NAMES = 10

/** The part of the product that the new photos show. */
export interface PhotoTarget {
  scope: MediaScope
  /** An option value or a variant; empty for the product. */
  id: string
  role: MediaRole
}

/**
 * Uploads photos and assigns them to the product, four at a time. The upload continues when the product is closed, and
 * each error has its own toast.
 */
export function usePhotoUpload(product: Product, { upload, assignMedia, refresh }: MediaMutations) {
  const { t } = useTexts('product-catalog')
  const { data: config } = useCatalogConfig()
  const [uploading, setUploading] = useState<File[]>([])

  function choose(files: File[]): File[] {
    const { accepted, unsupported, tooLarge, truncated } = checkPhotos(files, config?.max_upload_bytes)
    const warn = (text: string) => toast.warning(t('media.preflightTitle'), text)
    if (unsupported.length > 0) warn(t('media.preflightUnsupported', { names: namesOf(unsupported) }))
    if (tooLarge.length > 0)
      warn(t('media.preflightTooLarge', { names: namesOf(tooLarge), maxSize: formatBytes(config?.max_upload_bytes) }))
    if (truncated > 0) warn(t('media.preflightTruncated', { count: truncated }))
    return accepted
  }

  async function send(file: File, { scope, id, role }: PhotoTarget) {
    const { media_ref_id } = await upload.mutateAsync(file)
    await assignMedia.mutateAsync({
      media_ref_id,
      role,
      scope_kind: scope,
      ...(scope === 'option_value' && { option_value_ids: [id] }),
      ...(scope === 'variant' && { variant_ids: [id] }),
      sort_order: product.media.length,
      alt_text: file.name,
      delivery_policy: 'external_allowed',
    })
  }

  async function uploadProductMedia(files: File[], target: PhotoTarget) {
    const waiting = choose(files)
    if (waiting.length === 0) return
    setUploading((before) => [...before, ...waiting])
    const work = async () => {
      for (let file = waiting.shift(); file; file = waiting.shift()) {
        const sent = file
        await send(sent, target).catch(() => {})
        setUploading((before) => before.filter((one) => one !== sent))
      }
    }
    await guardUntilSettled(Promise.all(Array.from({ length: MEDIA_UPLOAD_WORKERS }, work)))
    await refresh()
  }

  return { uploading, uploadProductMedia, maxUploadBytes: config?.max_upload_bytes }
}

/** The names of the first files, and the number of the others. */
function namesOf(files: File[]): string {
  const names = files.slice(0, MAX_NAMES).map(({ name }) => name)
  const more = files.length - names.length
  return [...names, ...(more > 0 ? [`+${more}`] : [])].join(', ')
}
