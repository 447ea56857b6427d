import { Upload } from 'lucide-react'
import { type DragEvent, type ReactNode, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'

interface FileDropZoneProps {
  /** Receives at least one file. */
  onDrop: (files: File[]) => void
  className?: string
  children: ReactNode
}

/** Takes files that are dropped anywhere on what it surrounds. */
export function FileDropZone({ onDrop, className, children }: FileDropZoneProps) {
  const { t } = useTexts('chat')
  // Moving over a child enters it and leaves its parent: only as many leaves as enters mean that the files are gone.
  const [depth, setDepth] = useState(0)

  function drop(event: DragEvent) {
    event.preventDefault()
    setDepth(0)
    const files = droppedFiles(event.dataTransfer)
    if (files.length > 0) onDrop(files)
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the paperclip does the same by keyboard
    <div
      className={cn('relative', className)}
      onDragEnter={(event) => carriesFiles(event) && setDepth((count) => count + 1)}
      onDragLeave={(event) => carriesFiles(event) && setDepth((count) => Math.max(0, count - 1))}
      onDragOver={(event) => event.preventDefault()}
      onDrop={drop}
    >
      {children}
      {depth > 0 && (
        <div
          className="absolute inset-0 z-30 flex flex-col items-center justify-center gap-3 bg-background/75 p-6 backdrop-blur-sm"
          // The pointer moves only when nothing is dragged any more: a leave was missed, as when its element vanished.
          onPointerMove={() => setDepth(0)}
        >
          <div className="pointer-events-none absolute inset-3 rounded-xl border-2 border-brand-border border-dashed" />
          <span className="pointer-events-none flex size-12 items-center justify-center rounded-xl bg-brand-muted text-brand">
            <Upload aria-hidden className="size-6" />
          </span>
          <p className="pointer-events-none font-medium text-lg">{t('page.dropFiles')}</p>
        </div>
      )}
    </div>
  )
}

function carriesFiles({ dataTransfer }: DragEvent): boolean {
  return dataTransfer.types.includes('Files')
}

/** Without folders, which come as files that can't be read. */
function droppedFiles({ items, files }: DataTransfer): File[] {
  const entries = [...items].filter(({ kind }) => kind === 'file').map((item) => item.webkitGetAsEntry())
  return [...files].filter((_, index) => !entries[index]?.isDirectory)
}
