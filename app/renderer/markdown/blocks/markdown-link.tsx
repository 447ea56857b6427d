import { Download, File } from 'lucide-react'
import { type ReactNode, use } from 'react'
import { resolveApiUrl } from '@/foundation/connection/addresses'
import { toFilesApiUrl, withDownloadParam } from '@/foundation/files/file-addresses'
import { useTexts } from '@/foundation/texts/use-texts'
import { fileNameOf, isFileLink } from '../file-links'
import { safeAddress } from '../safe-address'
import { MarkdownActionsContext } from './markdown-actions'

interface MarkdownLinkProps {
  address: string
  title?: string | null
  /** The link's text if it has no markup. It is used as the name of the linked file. */
  name?: string
  children: ReactNode
}

export function MarkdownLink({ address, title, name, children }: MarkdownLinkProps) {
  const target = safeAddress(address)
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
  const address = resolveApiUrl(toFilesApiUrl(target))
  const fileName = name || fileNameOf(target) || t('markdown.file')
  return (
    <span className="md-file">
      <button type="button" className="md-chip" onClick={() => openFile({ name: fileName, address })}>
        <File aria-hidden />
        <span>{children}</span>
      </button>
      <a
        className="md-chip"
        href={withDownloadParam(address)}
        download={fileName}
        title={t('download')}
        aria-label={t('download')}
      >
        <Download aria-hidden />
      </a>
    </span>
  )
}
