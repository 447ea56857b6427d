import { useEffect, useState } from 'react'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { fetchMediaBlobUrl, holdMediaUrl, isUnsigned } from './markdown/media-blobs'

/**
 * The address for an image or video element: the given one at once, its local copy as soon as that is there.
 * Nothing for no address, and for a proxied one without a signature, which can't be served.
 */
export function useSignedMediaUrl(address: string | undefined): string | undefined {
  const [copy, setCopy] = useState<{ of: string; url: string }>()
  const isServed = Boolean(address) && !isUnsigned(address ?? '')

  useEffect(() => {
    if (!address || !isServed) return
    let gone = false
    let release: (() => void) | undefined
    fetchMediaBlobUrl(address).then((url) => {
      if (gone) return
      release = holdMediaUrl(url)
      setCopy({ of: address, url })
    })
    return () => {
      gone = true
      release?.()
    }
  }, [address, isServed])

  if (!address || !isServed) return undefined
  return copy?.of === address ? copy.url : resolveApiUrl(address)
}
