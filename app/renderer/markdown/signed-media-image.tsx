import { ImageOff } from 'lucide-react'
import { type MouseEvent, useState } from 'react'
import { cn } from '@/foundation/ui/cn'
import { useSignedMediaUrl } from './use-signed-media-url'

interface SignedMediaImageProps {
  src: string | undefined
  alt: string
  className?: string
  loading?: 'lazy' | 'eager'
  onClick?: (event: MouseEvent) => void
}

/** An image with a signed URL, cached before the signature expires. If it can't be loaded, its `alt` text is shown. */
export function SignedMediaImage({ src, alt, className, loading, onClick }: SignedMediaImageProps) {
  const url = useSignedMediaUrl(src)
  const [failed, setFailed] = useState<string>()
  if (url && url === failed) {
    return (
      <span className={cn('inline-flex max-w-full items-center justify-center gap-1.5 opacity-70', className)}>
        <ImageOff aria-hidden className="size-4 shrink-0" />
        {alt && <span className="truncate">{alt}</span>}
      </span>
    )
  }
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: for keyboard access, callers put the image into a button
    <img src={url} alt={alt} className={className} loading={loading} onClick={onClick} onError={() => setFailed(url)} />
  )
}
