import { useEffect, useRef, useState } from 'react'
import { openExternalUrl } from '@/foundation/connection/urls'
import { withDownloadParam } from '@/foundation/files/file-urls'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { Spinner } from '@/foundation/ui/spinner'
import { Footnotes } from './blocks/footnotes'
import { MarkdownActionsContext } from './blocks/markdown-actions'
import { fileNameOf, isMarkdownFileName, isTextPreviewableName, previewMediaKind } from './file-links'
import { MediaLightbox, useImageLightbox } from './lightbox'
import { FilePreviewDialog, type PreviewedFile } from './media/file-preview-dialog'
import { ReferencesContext } from './parser/references'
import { useStreamingMarkdown } from './streaming/use-streaming-markdown'
import './blocks/markdown.css'

interface MarkdownRendererProps {
  content: string
  /** Additional classes, for example for a font size, to which all other sizes are relative. */
  className?: string
  /** Called when a link between notes (`[[target]]`) is clicked. Without it such links aren't clickable. */
  onWikilinkClick?: (target: string) => void
}

/**
 * Renders Markdown from an agent, a skill or a job. The text may still be streaming: a new chunk takes the same time,
 * whatever the length. It is safe for untrusted texts: HTML is shown as text.
 */
export function MarkdownRenderer({ content, className, onWikilinkClick }: MarkdownRendererProps) {
  const { blocks, references, isFirstParse } = useStreamingMarkdown(content)
  const lightbox = useImageLightbox()
  const [image, setImage] = useState<{ src: string; alt: string }>()
  const { openFile, preview } = useFilePreview()

  function openImage(src: string, alt: string) {
    if (lightbox.allImages.length > 0) lightbox.openImage(src)
    else setImage({ src, alt })
  }

  return (
    <MarkdownActionsContext value={{ openImage, openFile, onWikilinkClick }}>
      <ReferencesContext value={references}>
        <div className={cn('markdown', className)} aria-busy={isFirstParse}>
          {blocks}
          <Footnotes />
        </div>
      </ReferencesContext>
      {image && <MediaLightbox images={[image]} onClose={() => setImage(undefined)} />}
      {preview}
    </MarkdownActionsContext>
  )
}

/** The content of a text file: rendered if it is Markdown, otherwise preformatted. */
export function TextContent({ text, isMarkdown }: { text: string; isMarkdown?: boolean }) {
  if (isMarkdown) return <MarkdownRenderer content={text} />
  return <pre className="whitespace-pre-wrap break-words font-mono text-sm leading-5">{text}</pre>
}

/** Shows files in a dialog. Render the returned `preview`. A file that is shown may link to further ones. */
export function useFilePreview() {
  const { t } = useTexts('common')
  const [shown, setShown] = useState<PreviewedFile & { text?: string }>()
  const [isBusy, setIsBusy] = useState(false)
  const request = useRef<AbortController>(undefined)

  useEffect(() => () => request.current?.abort(), [])

  async function showFile(file: PreviewedFile) {
    request.current?.abort()
    setIsBusy(file.kind === 'text')
    if (file.kind !== 'text') {
      setShown(file)
      return
    }
    const current = new AbortController()
    request.current = current
    const text = await readText(file.url, current.signal)
    if (request.current !== current || current.signal.aborted) return
    setIsBusy(false)
    if (text !== undefined) setShown({ ...file, text })
  }

  /** Opens a file that a text links to, or downloads it if there is no preview for its type. */
  function openFile({ name, url }: { name: string; url: string }) {
    const downloadUrl = withDownloadParam(url)
    // The text of a link often lacks the file's extension.
    const fileName = [name, fileNameOf(url)].find(previewKind)
    const kind = fileName && previewKind(fileName)
    if (kind) void showFile({ name, url, downloadUrl, kind, isMarkdown: isMarkdownFileName(fileName) })
    else void openExternalUrl(downloadUrl)
  }

  const preview = (
    <>
      {isBusy && (
        <div
          role="status"
          aria-label={t('loading')}
          className="fixed inset-0 z-50 flex items-center justify-center bg-overlay"
        >
          <Spinner className="size-8" />
        </div>
      )}
      {shown && (
        <FilePreviewDialog file={shown} onClose={() => setShown(undefined)}>
          <TextContent text={shown.text ?? ''} isMarkdown={shown.isMarkdown} />
        </FilePreviewDialog>
      )}
    </>
  )
  return { showFile, openFile, preview }
}

function previewKind(name: string): PreviewedFile['kind'] | undefined {
  return previewMediaKind(name) ?? (isTextPreviewableName(name) ? 'text' : undefined)
}

/** Uses plain `fetch` without an access token, because the URLs of stored files are signed. */
async function readText(url: string, signal: AbortSignal): Promise<string | undefined> {
  try {
    const response = await fetch(url, { signal })
    return response.ok ? await response.text() : undefined
  } catch {
    return undefined
  }
}
