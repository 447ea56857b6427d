import { useEffect, useRef, useState } from 'react'
import { openExternalUrl } from '@/foundation/connection/addresses'
import { withDownloadParam } from '@/foundation/files/file-addresses'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { Spinner } from '@/foundation/ui/spinner'
import { Footnotes } from './blocks/footnotes'
import { MarkdownActionsContext } from './blocks/markdown-actions'
import { fileNameOf, isMarkdownFileName, isTextPreviewableName, previewMediaKind } from './file-links'
import { useGrowingMarkdown } from './growing/use-growing-markdown'
import { MediaLightbox, useImageLightbox } from './lightbox'
import { FilePreviewDialog, type PreviewedFile } from './media/file-preview-dialog'
import { ReferencesContext } from './parser/references'
import './blocks/markdown.css'

interface MarkdownRendererProps {
  content: string
  /** Further classes, such as a text size: everything inside is measured by it. */
  className?: string
  /** Makes links between notes (`[[target]]`) buttons that call this. */
  onWikilinkClick?: (target: string) => void
}

/**
 * A text that an agent, a skill or a job wrote. It may still be growing: a new piece costs the same whatever the length
 * of the text. Whoever wrote it can't do anything to the page: HTML in it shows as text.
 */
export function MarkdownRenderer({ content, className, onWikilinkClick }: MarkdownRendererProps) {
  const { blocks, references, isBeginning } = useGrowingMarkdown(content)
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
        <div className={cn('markdown', className)} aria-busy={isBeginning}>
          {blocks}
          <Footnotes />
        </div>
      </ReferencesContext>
      {image && <MediaLightbox images={[image]} onClose={() => setImage(undefined)} />}
      {preview}
    </MarkdownActionsContext>
  )
}

/** The text of a file: Markdown with its looks, anything else as it was written. */
export function TextContent({ text, isMarkdown }: { text: string; isMarkdown?: boolean }) {
  if (isMarkdown) return <MarkdownRenderer content={text} />
  return <pre className="whitespace-pre-wrap break-words font-mono text-sm leading-5">{text}</pre>
}

/** Shows files over the page. `preview` belongs into the caller's output. A file that it shows may link to others. */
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
    const text = await readText(file.address, current.signal)
    if (request.current !== current || current.signal.aborted) return
    setIsBusy(false)
    if (text !== undefined) setShown({ ...file, text })
  }

  /** Opens a file that a text links to: what can't be shown is handed to the browser as a download. */
  function openFile({ name, address }: { name: string; address: string }) {
    const downloadAddress = withDownloadParam(address)
    // A link's text often names the file without its ending.
    const fileName = [name, fileNameOf(address)].find(previewKind)
    const kind = fileName && previewKind(fileName)
    if (kind) void showFile({ name, address, downloadAddress, kind, isMarkdown: isMarkdownFileName(fileName) })
    else void openExternalUrl(downloadAddress)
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

/** A plain request: stored files carry their permission in the address. */
async function readText(address: string, signal: AbortSignal): Promise<string | undefined> {
  try {
    const response = await fetch(address, { signal })
    return response.ok ? await response.text() : undefined
  } catch {
    return undefined
  }
}
