import { Upload } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'
import { useFileDrop } from './use-file-drop'

interface FileDropZoneProps {
  /** Called with at least one file. Without it, dropped files are rejected. */
  onDrop: ((files: File[]) => void) | undefined
  /** Shown while files are dragged over the area. */
  hint: string
  className?: string
  children: ReactNode
}

/** Accepts files that are dropped anywhere on its children. */
export function FileDropZone({ onDrop, hint, className, children }: FileDropZoneProps) {
  const { isOver, target, end } = useFileDrop(onDrop)
  return (
    <div className={cn('relative', className)} {...target}>
      {children}
      {isOver && (
        <div
          className="absolute inset-0 z-30 flex flex-col items-center justify-center gap-3 bg-background/75 p-6 backdrop-blur-sm"
          // Browsers send no pointer events during a drag. So it has ended, but without a `dragleave` event.
          onPointerMove={end}
        >
          <div className="pointer-events-none absolute inset-3 rounded-xl border-2 border-brand-border border-dashed" />
          <span className="pointer-events-none flex size-12 items-center justify-center rounded-xl bg-brand-muted text-brand">
            <Upload aria-hidden className="size-6" />
          </span>
          <p className="pointer-events-none font-medium text-lg">{hint}</p>
        </div>
      )}
    </div>
  )
}
