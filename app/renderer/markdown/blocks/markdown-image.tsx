import { Download } from 'lucide-react'
import { type MouseEvent, use } from 'react'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { withDownloadParam } from '@/foundation/files/file-addresses'
import { useTexts } from '@/foundation/texts/use-texts'
import { fileNameOf } from '../file-links'
import { imageAddress } from '../image-address'
import { safeAddress } from '../safe-address'
import { SignedMediaImage } from '../signed-media-image'
import { ExternalImage } from './external-image'
import { MarkdownActionsContext } from './markdown-actions'

interface MarkdownImageProps {
  source: string
  alt?: string | null
  title?: string | null
  isInLink?: boolean
}

export function MarkdownImage({ source, alt, title, isInLink }: MarkdownImageProps) {
  const { t } = useTexts('common')
  const { openImage } = use(MarkdownActionsContext)
  const safe = safeAddress(source)
  const text = alt || t('markdown.image')
  if (!safe) return text

  const address = imageAddress(safe)
  function open(event: MouseEvent) {
    event.preventDefault()
    openImage(address, text)
  }
  if (isInLink) {
    return (
      <ExternalImage address={address}>
        <span className="md-image">
          <SignedMediaImage src={address} alt={text} loading="lazy" onClick={open} />
        </span>
      </ExternalImage>
    )
  }
  return (
    <ExternalImage address={address}>
      <span className="md-image">
        <button type="button" onClick={open} title={title ?? undefined}>
          <SignedMediaImage src={address} alt={text} loading="lazy" />
        </button>
        <a
          className="md-on-hover"
          href={resolveApiUrl(withDownloadParam(address))}
          download={alt || fileNameOf(source) || t('markdown.file')}
          title={t('download')}
          aria-label={t('download')}
        >
          <Download aria-hidden />
        </a>
      </span>
    </ExternalImage>
  )
}
