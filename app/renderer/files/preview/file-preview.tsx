import { Download, File } from 'lucide-react'
import {
  CODE_EXTENSIONS,
  getFileExtension,
  isAudioFile,
  isImageFile,
  isTextPreviewable,
  isVideoFile,
  languageForExtension,
  sizeBadgeVariant,
} from '@/foundation/files/file-types'
import { stripFrontMatter } from '@/foundation/files/front-matter'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import { BytePreview, type FetchBlob } from './byte-preview'
import { CodePreview } from './code-preview'
import { CsvPreview } from './csv-preview'
import { PlainText } from './plain-text'

interface FilePreviewProps {
  path: string
  /** Undefined for an empty file, and for a file that is previewed from its bytes. */
  content?: string
  size?: number
  /** Without it, images, audio, video and PDF files have no preview. */
  fetchBlob?: FetchBlob
  onDownload?: () => void
}

/** Previews a stored file according to its extension. */
export function FilePreview({ path, content = '', size = 0, fetchBlob, onDownload }: FilePreviewProps) {
  const kind = fetchBlob && byteKindOf(path)
  if (kind) return <BytePreview path={path} fetchBlob={fetchBlob} kind={kind} />
  if (!isTextPreviewable(path)) return <UnsupportedFilePreview path={path} size={size} onDownload={onDownload} />
  const extension = getFileExtension(path)
  if (extension === 'md') return <MarkdownRenderer content={stripFrontMatter(content)} />
  if (extension === 'csv') return <CsvPreview content={content} />
  if (CODE_EXTENSIONS.has(extension))
    return <CodePreview content={content} language={languageForExtension(extension)} />
  return <PlainText text={content} />
}

function byteKindOf(path: string) {
  if (isImageFile(path)) return 'image'
  if (isAudioFile(path)) return 'audio'
  if (isVideoFile(path)) return 'video'
  return getFileExtension(path) === 'pdf' ? 'pdf' : undefined
}

function UnsupportedFilePreview({ path, size, onDownload }: { path: string; size: number; onDownload?: () => void }) {
  const { t } = useTexts('storage')
  return (
    <div className="flex flex-col items-center gap-3 px-4 py-12 text-center">
      <File aria-hidden strokeWidth={1.25} className="size-12 text-muted-foreground" />
      <p className="text-muted-foreground text-sm">{t('unsupportedFile')}</p>
      {onDownload && (
        <Button type="button" variant="outline" onClick={onDownload} className="max-w-full">
          <Download />
          <span className="truncate">{path.split('/').at(-1)}</span>
          <Badge variant={sizeBadgeVariant(size)}>{formatFileSize(size)}</Badge>
        </Button>
      )}
    </div>
  )
}
