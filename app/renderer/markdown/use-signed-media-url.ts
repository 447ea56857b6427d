import { useEffect, useState } from 'react'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { fetchMediaBlobUrl, holdMediaUrl, isUnsigned, mediaBlobCacheKey } from './media/media-blobs'

/**
 * The address for an image or video element: the given one at once, its local copy as soon as that is there. The copy
 * stays when the same file comes with a new signature. Nothing for no address, and for a proxied one without a
 * signature, which can't be served.
 */
export function useSignedMediaUrl(address = ''): string | undefined {
  const [copy, setCopy] = useState<{ of: string; url: string }>()
  const isServed = address !== '' && !isUnsigned(address)
  const file = mediaBlobCacheKey(address)

  useEffect(() => {
    if (!isServed) return
    let gone = false
    fetchMediaBlobUrl(address).then((url) => {
      if (!gone) setCopy({ of: mediaBlobCacheKey(address), url })
    })
    return () => {
      gone = true
    }
  }, [address, isServed])

  const url = copy?.url
  useEffect(() => (url ? holdMediaUrl(url) : undefined), [url])

  if (!isServed) return undefined
  return copy?.of === file ? copy.url : resolveApiUrl(address)
}
