import { type PointerEvent as ReactPointerEvent, useEffect, useRef, useState } from 'react'
import { type FileEntry, folderOf } from '@/foundation/files/file-tree'
import { translator } from '@/foundation/texts/translator'
import { announce } from '@/foundation/ui/announcer'
import { canDrop } from './tree-rows'

const ignore = () => {}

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

/** A finger that goes further before it holds something scrolls. */
const SLIP = 8
/** Half a row: within it a mouse clicks, and nothing is put down. A hand isn't that steady. */
const CARRY_DISTANCE = 16
const HOVER_MS = 800
/** For how long a finger rests on what it picks up; one that moves before scrolls. */
const HOLD_MS = 450
/** So near to an edge the list scrolls, in pixels. */
const EDGE = 32
const SCROLL_STEP = 6
/** What is dragged shows above the finger that covers its place. */
const FINGER = 56

interface TreeDragOptions {
  /** Without it nothing can be dragged. */
  onMove: ((source: string, folder: string) => void) | undefined
  /** The pointer has rested on this folder. */
  onRest: (folder: string) => void
}

/**
 * Moves entries of a tree by the pointer, a finger after a long press. Elements name what can be dropped on them by
 * `data-drop`, and the one around the tree's scrolling box gets the `frame`.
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

  const scroller = useRef<Element>(null)
  function frame(element: HTMLElement | null) {
    if (!element) return
    scroller.current = element.firstElementChild
    // A browser that finds none as a touch begins may scroll without asking those that come later.
    element.addEventListener('touchmove', ignore, { passive: false })
    return () => element.removeEventListener('touchmove', ignore)
  }

  function begin(event: ReactPointerEvent, path: string) {
    if (!onMove || event.button !== 0) return
    end.current?.()
    const [listeners, last] = [new AbortController(), new AbortController()]
    const { signal } = listeners
    const isTouch = event.pointerType === 'touch'
    let { clientX: x, clientY: y } = event
    const from = { x, y }
    const row = event.currentTarget as HTMLElement
    let [highest, lowest] = [y, y]
    let isCarried = false
    let isMoving = false
    let target: string | undefined
    let rest: ReturnType<typeof setTimeout> | undefined
    let frames = 0
    let scrolledTo: number | undefined

    function pickUp() {
      isMoving = true
      aim()
      frames = requestAnimationFrame(scrollAtEdge)
    }

    function aim() {
      const under = isCarried ? document.elementFromPoint(x, y) : undefined
      const next = under?.closest<HTMLElement>('[data-drop]')?.dataset.drop
      if (next !== target) {
        clearTimeout(rest)
        target = next
        if (next) rest = setTimeout(() => latest.current.onRest(next), HOVER_MS)
      }
      setDrag({ path, x, y: isTouch ? y - FINGER : y, target })
    }

    function scrollAtEdge() {
      frames = requestAnimationFrame(scrollAtEdge)
      const list = scroller.current
      if (!list) return
      const { top, bottom } = list.getBoundingClientRect()
      // Only for what was carried there: the list must not run away under what is picked up at its edge.
      if (y < top + EDGE && y < lowest - EDGE) list.scrollTop -= SCROLL_STEP
      else if (y > bottom - EDGE && y > highest + EDGE) list.scrollTop += SCROLL_STEP
      // A wheel moves it, too.
      if (list.scrollTop !== scrolledTo) aim()
      scrolledTo = list.scrollTop
    }

    function move(moved: PointerEvent) {
      // A menu of the browser may have kept the end of the press to itself.
      if (moved.buttons === 0) return stop()
      x = moved.clientX
      y = moved.clientY
      highest = Math.min(highest, y)
      lowest = Math.max(lowest, y)
      const distance = Math.hypot(x - from.x, y - from.y)
      isCarried ||= distance >= CARRY_DISTANCE
      if (isMoving) aim()
      else if (isTouch && distance >= SLIP) stop()
      else if (!isTouch && isCarried) pickUp()
    }

    function drop({ target: released }: PointerEvent) {
      stop()
      if (isMoving && target) put(path, target)
      // The browser takes it for no click when the hand has slipped to the next row.
      else if (!isMoving && !row.contains(released as Node)) row.click()
    }

    function giveUp(pressed: KeyboardEvent) {
      if (pressed.key !== 'Escape') return
      pressed.stopPropagation()
      stop()
    }

    const hold = isTouch ? setTimeout(pickUp, HOLD_MS) : undefined
    function stop() {
      clearTimeout(hold)
      clearTimeout(rest)
      cancelAnimationFrame(frames)
      listeners.abort()
      setTimeout(() => last.abort())
      setDrag(undefined)
    }

    end.current = stop
    window.addEventListener('pointermove', move, { signal })
    window.addEventListener('pointerup', drop, { signal })
    window.addEventListener('pointercancel', stop, { signal })
    window.addEventListener('keydown', giveUp, { capture: true, signal })
    // What follows a drag isn't a click on the entry.
    const ignoreClick = (clicked: Event) => isMoving && clicked.stopPropagation()
    window.addEventListener('click', ignoreClick, { capture: true, signal: last.signal })
    if (!isTouch) return
    // The browser's menu for a long press would end the touch.
    window.addEventListener('contextmenu', (asked) => asked.preventDefault(), { capture: true, signal })
    // On the pressed element, which hears of the touch also when its row was scrolled out of the list.
    const holdPage = (touch: Event) => isMoving && touch.preventDefault()
    event.currentTarget.addEventListener('touchmove', holdPage, { passive: false, signal })
    event.currentTarget.addEventListener('touchend', holdPage, { signal: last.signal })
  }

  function put(source: string, target: string) {
    const folder = target === ROOT_DROP_ID ? '' : target
    if (target === ROOT_DROP_ID || canDrop(source, folder)) latest.current.onMove?.(source, folder)
  }

  /** The path that Ctrl+X picked up. */
  const [cut, setCut] = useState<FileEntry>()
  function press(event: React.KeyboardEvent, entry: FileEntry) {
    if (!onMove) return
    const isCommand = event.ctrlKey || event.metaKey
    if (isCommand && event.key === 'x') {
      setCut(entry)
      announce(translator.t('storage:tree.cut', { name: entry.name }))
    } else if (isCommand && event.key === 'v' && cut) {
      setCut(undefined)
      put(cut.path, dropIdOf(entry))
    } else if (event.key === 'Escape' && cut) {
      setCut(undefined)
      announce(translator.t('storage:tree.left', { name: cut.name }))
    } else return
    event.preventDefault()
  }

  return { drag, moved: drag?.path ?? cut?.path, frame, begin, press }
}
