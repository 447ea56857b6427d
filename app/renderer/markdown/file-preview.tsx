import { Download } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { openExternalUrl } from '@/foundation/connection/addresses'
import { withDownloadParam } from '@/foundation/files/file-addresses'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { Spinner } from '@/foundation/ui/spinner'
import {
  fileNameOf,
  isMarkdownFileName,
  isTextPreviewableName,
  type PreviewMediaKind,
  previewMediaKind,
} from './file-links'
import { MarkdownRenderer } from './markdown-renderer'

export interface PreviewedFile {
  name: string
  address: string
  /** Missing when the file can't be downloaded. */
  downloadAddress?: string
  /** How to show it; a text is downloaded first. */
  kind: PreviewMediaKind | 'text'
  isMarkdown?: boolean
}

function previewKind(name: string): PreviewedFile['kind'] | undefined {
  return previewMediaKind(name) ?? (isTextPreviewableName(name) ? 'text' : undefined)
}

type LoadedFile = PreviewedFile & { text?: string }

/** Shows files over the page. `preview` belongs into the caller's output. */
export function useFilePreview() {
  const { t } = useTexts('common')
  const [shown, setShown] = useState<LoadedFile>()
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
      {shown && <FilePreviewDialog file={shown} onClose={() => setShown(undefined)} />}
    </>
  )
  return { showFile, openFile, preview }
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

function FilePreviewDialog({ file, onClose }: { file: LoadedFile; onClose: () => void }) {
  const { t } = useTexts('common')
  return (
    <Dialog open onOpenChange={(open) => open || onClose()}>
      <DialogContent className="max-h-[85vh] max-w-4xl">
        <DialogHeader className="flex-row items-center justify-between gap-3">
          <DialogTitle className="min-w-0 truncate">{file.name}</DialogTitle>
          {file.downloadAddress && (
            <a
              href={file.downloadAddress}
              download={file.name}
              className={cn(buttonClasses({ variant: 'outline', size: 'sm' }), '-my-1.5')}
            >
              <Download aria-hidden />
              {t('download')}
            </a>
          )}
        </DialogHeader>
        <PreviewContent file={file} />
      </DialogContent>
    </Dialog>
  )
}

function PreviewContent({ file: { name, address, kind, text = '', isMarkdown } }: { file: LoadedFile }) {
  switch (kind) {
    case 'image':
      return <img src={address} alt={name} className="mx-auto max-h-[70vh] rounded-md object-contain" />
    case 'audio':
      // biome-ignore lint/a11y/useMediaCaption: people's own recordings come without captions
      return <audio src={address} controls className="w-full" />
    case 'video':
      // biome-ignore lint/a11y/useMediaCaption: people's own videos come without captions
      return <video src={address} controls className="max-h-[70vh] w-full rounded-md" />
    case 'text':
      return <TextContent text={text} isMarkdown={isMarkdown} />
  }
}

export function TextContent({ text, isMarkdown }: { text: string; isMarkdown?: boolean }): ReactNode {
  if (isMarkdown) return <MarkdownRenderer content={text} />
  return <pre className="whitespace-pre-wrap break-words font-mono text-sm leading-5">{text}</pre>
}
