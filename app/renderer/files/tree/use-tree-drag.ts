import { type PointerEvent as ReactPointerEvent, useEffect, useRef, useState } from 'react'
import { type FileEntry, folderOf } from '@/foundation/files/file-tree'
import { canDrop } from './tree-rows'

/** Stands for the top of the tree where an entry can be dropped. */
export const ROOT_DROP_ID = '__root__'

/** What is dropped on a file goes into its folder. */
export function dropIdOf({ path, isDir }: FileEntry): string {
  return (isDir ? path : folderOf(path)) || ROOT_DROP_ID
}

interface Drag {
  path: string
  x: number
  y: number
  target?: string
}

const START_DISTANCE = 8
const HOVER_MS = 800

interface TreeDragOptions {
  /** Without it nothing can be dragged. */
  onMove: ((source: string, folder: string) => void) | undefined
  /** The pointer has rested on this folder. */
  onRest: (folder: string) => void
}

/**
 * Moves entries of a tree by the pointer. Elements name what can be dropped on them by `data-drop`.
 * By the keyboard an entry is picked up with Ctrl+X and put down with Ctrl+V.
 */
export function useTreeDrag({ onMove, onRest }: TreeDragOptions) {
  const [drag, setDrag] = useState<Drag>()
  const latest = useRef({ onMove, onRest })
  useEffect(() => {
    latest.current = { onMove, onRest }
  })
  const end = useRef<() => void>(undefined)
  useEffect(() => () => end.current?.(), [])

  function begin(event: ReactPointerEvent, path: string) {
    // A finger scrolls.
    if (!onMove || event.button !== 0 || event.pointerType === 'touch') return
    end.current?.()
    const from = { x: event.clientX, y: event.clientY }
    let isMoving = false
    let target: string | undefined
    let rest: ReturnType<typeof setTimeout> | undefined

    const move = ({ clientX: x, clientY: y }: PointerEvent) => {
      if (!isMoving && Math.hypot(x - from.x, y - from.y) < START_DISTANCE) return
      isMoving = true
      const next = document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-drop]')?.dataset.drop
      if (next !== target) {
        clearTimeout(rest)
        target = next
        if (next) rest = setTimeout(() => latest.current.onRest(next), HOVER_MS)
      }
      setDrag({ path, x, y, target })
    }
    const drop = () => {
      stop()
      if (isMoving && target) put(path, target)
    }
    const key = (pressed: KeyboardEvent) => {
      if (pressed.key !== 'Escape') return
      pressed.stopPropagation()
      stop()
    }
    // What follows a drag isn't a click on the entry.
    const click = (clicked: MouseEvent) => {
      if (isMoving) clicked.stopPropagation()
    }
    const stop = () => {
      clearTimeout(rest)
      window.removeEventListener('pointermove', move)
      window.removeEventListener('pointerup', drop)
      window.removeEventListener('pointercancel', stop)
      window.removeEventListener('keydown', key, true)
      setTimeout(() => window.removeEventListener('click', click, true))
      setDrag(undefined)
    }
    end.current = stop
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', drop)
    window.addEventListener('pointercancel', stop)
    window.addEventListener('keydown', key, true)
    window.addEventListener('click', click, true)
  }

  function put(source: string, target: string) {
    const folder = target === ROOT_DROP_ID ? '' : target
    if (target === ROOT_DROP_ID || canDrop(source, folder)) latest.current.onMove?.(source, folder)
  }

  /** The path that Ctrl+X picked up. */
  const [cut, setCut] = useState<string>()
  function press(event: React.KeyboardEvent, entry: FileEntry) {
    if (!onMove) return
    const isCommand = event.ctrlKey || event.metaKey
    if (isCommand && event.key === 'x') setCut(entry.path)
    else if (isCommand && event.key === 'v' && cut !== undefined) {
      setCut(undefined)
      put(cut, dropIdOf(entry))
    } else if (event.key === 'Escape' && cut !== undefined) setCut(undefined)
    else return
    event.preventDefault()
  }

  return { drag, moved: drag?.path ?? cut, begin, press }
}
