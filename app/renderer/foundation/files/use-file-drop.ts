import { type DragEvent, type HTMLAttributes, useState } from 'react'

interface FileDrop {
  /** Files are being dragged over the element. */
  isOver: boolean
  /** To be spread over the element that takes the files. */
  target: Pick<HTMLAttributes<HTMLElement>, 'onDragEnter' | 'onDragLeave' | 'onDragOver' | 'onDrop'>
  /** For the pointer over what only shows while files are dragged: it tells that they are gone unnoticed. */
  end: () => void
}

/** Lets an element take dropped files, at least one at a time. Without `onDrop` it refuses them. */
export function useFileDrop(onDrop: ((files: File[]) => void) | undefined): FileDrop {
  // What was entered last. Moving on enters the next element before it leaves this one, and one that vanishes meanwhile
  // is never left.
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
        // Otherwise the browser would leave the page to show the file.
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

/** Without folders, which come as files that can't be read. */
function droppedFiles({ items, files }: DataTransfer): File[] {
  const entries = [...items].filter(({ kind }) => kind === 'file').map((item) => item.webkitGetAsEntry())
  return [...files].filter((_, index) => !entries[index]?.isDirectory)
}
