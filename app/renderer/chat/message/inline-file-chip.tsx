import { ChevronRight, Download, FileText } from 'lucide-react'
import { useState } from 'react'
import { saveFile } from '@/foundation/files/save-file'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { isMarkdownFileName } from '@/markdown/file-links'
import { TextContent } from '@/markdown/markdown-renderer'

/** A file whose content is part of the message's text. */
export function InlineFileChip({ name, mime, content }: { name: string; mime: string; content: string }) {
  const { t } = useTexts('common')
  const [isOpen, setIsOpen] = useState(false)
  const fileName = name.split('?')[0] || name
  const isMarkdown = isMarkdownFileName(fileName) || mime.startsWith('text/markdown')
  return (
    <>
      <button
        type="button"
        onClick={() => setIsOpen(true)}
        className="flex min-h-10 w-full min-w-0 items-center gap-2 rounded-md border border-border bg-surface px-3 py-1.5 text-left text-foreground text-sm hover:bg-muted"
      >
        <FileText aria-hidden className="size-4 shrink-0 text-muted-foreground" />
        <span className="min-w-0 flex-1 truncate font-medium">{fileName}</span>
        <span className="max-w-[40%] shrink-0 truncate text-muted-foreground text-xs">{mime}</span>
        <ChevronRight aria-hidden className="size-4 shrink-0 text-muted-foreground" />
      </button>
      <Dialog open={isOpen} onOpenChange={setIsOpen}>
        <DialogContent className="max-h-[85vh] max-w-3xl">
          <DialogHeader>
            <DialogTitle className="truncate">{fileName}</DialogTitle>
          </DialogHeader>
          <TextContent text={content} isMarkdown={isMarkdown} />
          <DialogFooter>
            <Button
              type="button"
              variant="outline"
              onClick={() => saveFile(fileName, new Blob([content], { type: mime || 'text/plain' }))}
            >
              <Download aria-hidden />
              {t('download')}
            </Button>
          </DialogFooter>
        </DialogContent>
      </Dialog>
    </>
  )
}
