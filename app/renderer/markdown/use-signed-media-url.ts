import { useEffect, useState } from 'react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { fetchMediaBlobUrl, holdMediaUrl, isUnsigned, mediaBlobCacheKey } from './media/media-blobs'

/**
 * Returns the URL for an image or video element: first the given one, then an object URL once the file is cached. The
 * URL stays the same when only the signature changes. Returns undefined for an empty URL, and for one of the media
 * proxy without a signature.
 */
export function useSignedMediaUrl(mediaUrl = ''): string | undefined {
  const [copy, setCopy] = useState<{ of: string; url: string }>()
  const isServed = mediaUrl !== '' && !isUnsigned(mediaUrl)
  const file = mediaBlobCacheKey(mediaUrl)

  useEffect(() => {
    if (!isServed) return
    let gone = false
    fetchMediaBlobUrl(mediaUrl).then((url) => {
      if (!gone) setCopy({ of: mediaBlobCacheKey(mediaUrl), url })
    })
    return () => {
      gone = true
    }
  }, [mediaUrl, isServed])

  const url = copy?.url
  useEffect(() => (url ? holdMediaUrl(url) : undefined), [url])

  if (!isServed) return undefined
  return copy?.of === file ? copy.url : resolveApiUrl(mediaUrl)
}
