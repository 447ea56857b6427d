import { useEffect, useState } from 'react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { fetchMediaBlobUrl, isUnsigned, mediaBlobCacheKey, retainMediaUrl } from './media/media-blobs'

/**
 * Returns the URL for an image or video element: first the given one, then an object URL once the file is cached. The
 * URL stays the same when only the signature changes. Returns undefined for an empty URL, and for one of the media
 * proxy without a signature.
 */
export function useSignedMediaUrl(mediaUrl = ''): string | undefined {
  const [cached, setCached] = useState<{ of: string; url: string }>()
  const isServed = mediaUrl !== '' && !isUnsigned(mediaUrl)
  const file = mediaBlobCacheKey(mediaUrl)

  useEffect(() => {
    if (!isServed) return
    let isCancelled = false
    fetchMediaBlobUrl(mediaUrl).then((url) => {
      if (!isCancelled) setCached({ of: mediaBlobCacheKey(mediaUrl), url })
    })
    return () => {
      isCancelled = true
    }
  }, [mediaUrl, isServed])

  const url = cached?.url
  useEffect(() => (url ? retainMediaUrl(url) : undefined), [url])

  if (!isServed) return undefined
  return cached?.of === file ? cached.url : resolveApiUrl(mediaUrl)
}
