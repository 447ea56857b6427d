import { Download } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { buttonClasses } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { PreviewMediaKind } from '../file-links'

export interface PreviewedFile {
  name: string
  url: string
  /** Undefined if the file can't be downloaded. */
  downloadUrl?: string
  /** How to show the file. The content of text files is loaded first. */
  kind: PreviewMediaKind | 'text'
  isMarkdown?: boolean
}

interface FilePreviewDialogProps {
  file: PreviewedFile
  onClose: () => void
  /** The content of a text file. */
  children: ReactNode
}

export function FilePreviewDialog({ file, onClose, children }: FilePreviewDialogProps) {
  const { t } = useTexts('common')
  return (
    <Dialog open onOpenChange={(open) => open || onClose()}>
      <DialogContent className="max-h-[85vh] max-w-4xl">
        <DialogHeader className="flex-row items-center justify-between gap-3">
          <DialogTitle className="min-w-0 truncate">{file.name}</DialogTitle>
          {file.downloadUrl && (
            <a
              href={file.downloadUrl}
              download={file.name}
              className={cn(buttonClasses({ variant: 'outline', size: 'sm' }), '-my-1.5')}
            >
              <Download aria-hidden />
              {t('download')}
            </a>
          )}
        </DialogHeader>
        {file.kind === 'text' ? children : <Media file={file} />}
      </DialogContent>
    </Dialog>
  )
}

function Media({ file: { name, url, kind } }: { file: PreviewedFile }) {
  switch (kind) {
    case 'image':
      return <img src={url} alt={name} className="mx-auto max-h-[70vh] rounded-md object-contain" />
    case 'audio':
      // biome-ignore lint/a11y/useMediaCaption: people's own recordings come without captions
      return <audio src={url} controls className="w-full" />
    default:
      // biome-ignore lint/a11y/useMediaCaption: people's own videos come without captions
      return <video src={url} controls className="max-h-[70vh] w-full rounded-md" />
  }
}
