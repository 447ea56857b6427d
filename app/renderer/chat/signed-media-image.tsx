import type { MouseEvent } from 'react'
import { useSignedMediaUrl } from './use-signed-media-url'

interface SignedMediaImageProps {
  src: string | undefined
  alt: string
  className?: string
  loading?: 'lazy' | 'eager'
  onClick?: (event: MouseEvent) => void
}

/** An image whose signed address is turned into a local copy before it ends. */
export function SignedMediaImage({ src, alt, className, loading, onClick }: SignedMediaImageProps) {
  // biome-ignore lint/a11y/useKeyWithClickEvents: callers that need a keyboard put the image into a button
  return <img src={useSignedMediaUrl(src)} alt={alt} className={className} loading={loading} onClick={onClick} />
}
