import { Download, File } from 'lucide-react'
import { type ReactNode, use } from 'react'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { toFilesApiUrl, withDownloadParam } from '@/foundation/files/file-urls'
import { useTexts } from '@/foundation/texts/use-texts'
import { fileNameOf, isFileLink } from '../file-links'
import { safeUrl } from '../safe-url'
import { MarkdownActionsContext } from './markdown-actions'

interface MarkdownLinkProps {
  url: string
  title?: string | null
  /** The link's text if it has no markup. It is used as the name of the linked file. */
  name?: string
  children: ReactNode
}

export function MarkdownLink({ url, title, name, children }: MarkdownLinkProps) {
  const target = safeUrl(url)
  if (isFileLink(target)) {
    return (
      <FileChip target={target} name={name}>
        {children}
      </FileChip>
    )
  }
  return (
    <a
      className="md-link"
      href={target || undefined}
      title={title ?? undefined}
      target="_blank"
      rel="noopener noreferrer"
    >
      {children}
    </a>
  )
}

function FileChip({ target, name, children }: { target: string; name?: string; children: ReactNode }) {
  const { t } = useTexts('common')
  const { openFile } = use(MarkdownActionsContext)
  const url = resolveApiUrl(toFilesApiUrl(target))
  const fileName = name || fileNameOf(target) || t('markdown.file')
  return (
    <span className="md-file">
      <button type="button" className="md-chip" onClick={() => openFile({ name: fileName, url })}>
        <File aria-hidden />
        <span>{children}</span>
      </button>
      <a
        className="md-chip"
        href={withDownloadParam(url)}
        download={fileName}
        title={t('download')}
        aria-label={t('download')}
      >
        <Download aria-hidden />
      </a>
    </span>
  )
}
