import { type DragEvent, type HTMLAttributes, useState } from 'react'

interface FileDrop {
  /** Files are being dragged over the element. */
  isOver: boolean
  /** Props for the element that accepts the files. */
  target: Pick<HTMLAttributes<HTMLElement>, 'onDragEnter' | 'onDragLeave' | 'onDragOver' | 'onDrop'>
  /**
   * Ends the drag state. Call it when the pointer moves over an element that is only rendered during a drag: browsers
   * send no pointer events while dragging, so a `dragleave` was missed.
   */
  end: () => void
}

/** Lets an element accept dropped files. `onDrop` is called with at least one file. Without it files are rejected. */
export function useFileDrop(onDrop: ((files: File[]) => void) | undefined): FileDrop {
  // The element that was entered last. The next element is entered before the previous one is left, and an element that
  // is removed during the drag is never left.
  const [entered, setEntered] = useState<EventTarget | null>(null)

  function drop(event: DragEvent) {
    event.preventDefault()
    setEntered(null)
    const files = droppedFiles(event.dataTransfer)
    if (files.length > 0) onDrop?.(files)
  }

  return {
    isOver: entered !== null && onDrop !== undefined,
    target: {
      onDragEnter: (event) => carriesFiles(event) && setEntered(event.target),
      onDragLeave: (event) => setEntered((last) => (last === event.target ? null : last)),
      onDragOver(event) {
        // Otherwise the browser would navigate to the dropped file.
        event.preventDefault()
        if (!onDrop) event.dataTransfer.dropEffect = 'none'
      },
      onDrop: drop,
    },
    end: () => setEntered(null),
  }
}

function carriesFiles({ dataTransfer }: DragEvent): boolean {
  return dataTransfer.types.includes('Files')
}

/** Skips folders, which are listed as files that can't be read. */
function droppedFiles({ items, files }: DataTransfer): File[] {
  const entries = [...items].filter(({ kind }) => kind === 'file').map((item) => item.webkitGetAsEntry())
  return [...files].filter((_, index) => !entries[index]?.isDirectory)
}
