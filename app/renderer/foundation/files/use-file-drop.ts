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
  // Moving over a child enters it and leaves its parent: only as many leaves as enters mean that the files are gone.
  const [depth, setDepth] = useState(0)

  function drop(event: DragEvent) {
    event.preventDefault()
    setDepth(0)
    const files = droppedFiles(event.dataTransfer)
    if (files.length > 0) onDrop?.(files)
  }

  return {
    isOver: depth > 0 && onDrop !== undefined,
    target: {
      onDragEnter: (event) => carriesFiles(event) && setDepth((count) => count + 1),
      onDragLeave: (event) => carriesFiles(event) && setDepth((count) => Math.max(0, count - 1)),
      onDragOver(event) {
        // Otherwise the browser would leave the page to show the file.
        event.preventDefault()
        if (!onDrop) event.dataTransfer.dropEffect = 'none'
      },
      onDrop: drop,
    },
    end: () => setDepth(0),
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
