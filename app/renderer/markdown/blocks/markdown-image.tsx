import { Download } from 'lucide-react'
import { type MouseEvent, use } from 'react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { withDownloadParam } from '@/foundation/files/file-urls'
import { useTexts } from '@/foundation/texts/use-texts'
import { fileNameOf } from '../file-links'
import { imageUrl } from '../image-url'
import { safeUrl } from '../safe-url'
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
  const safe = safeUrl(source)
  const text = alt || t('markdown.image')
  if (!safe) return text

  const url = imageUrl(safe)
  function open(event: MouseEvent) {
    event.preventDefault()
    openImage(url, text)
  }
  if (isInLink) {
    return (
      <ExternalImage url={url}>
        <span className="md-image">
          <SignedMediaImage src={url} alt={text} loading="lazy" onClick={open} />
        </span>
      </ExternalImage>
    )
  }
  return (
    <ExternalImage url={url}>
      <span className="md-image">
        <button type="button" onClick={open} title={title ?? undefined}>
          <SignedMediaImage src={url} alt={text} loading="lazy" />
        </button>
        <a
          className="md-on-hover"
          href={resolveApiUrl(withDownloadParam(url))}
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
