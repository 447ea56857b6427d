import type { DragEvent, ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'

interface FileDropZoneProps {
  /** Receives at least one file. */
  onDrop: (files: File[]) => void
  className?: string
  children: ReactNode
}

export function FileDropZone({ onDrop, className, children }: FileDropZoneProps) {
  function drop(event: DragEvent) {
    event.preventDefault()
    const files = [...event.dataTransfer.files]
    if (files.length > 0) onDrop(files)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the paperclip does the same by keyboard
    <div className={cn('relative', className)} onDragOver={(event) => event.preventDefault()} onDrop={drop}>
      {children}
    </div>
  )
}
