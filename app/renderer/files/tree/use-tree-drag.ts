import { type PointerEvent as ReactPointerEvent, useEffect, useRef, useState } from 'react'
import { type FileEntry, folderOf } from '@/foundation/files/file-tree'
import { translator } from '@/foundation/texts/translator'
import { announce } from '@/foundation/ui/announcer'
import { canDrop } from './tree-rows'

const ignore = () => {}

/** The drop target for the root of the tree. */
export const ROOT_DROP_ID = '__root__'

/** Dropping an entry on a file moves it to that file's folder. */
export function dropIdOf({ path, isDir }: FileEntry): string {
  return (isDir ? path : folderOf(path)) || ROOT_DROP_ID
}

interface Drag {
  path: string
  x: number
  y: number
  target?: string
}

/** In pixels. A finger that moves further before the long press is scrolling. */
const SLIP = 8
/** In pixels, half a row. A shorter mouse movement is a click, because hands aren't perfectly steady. */
const CARRY_DISTANCE = 16
const HOVER_MS = 800
/** The duration of a long press. A finger that moves earlier is scrolling. */
const HOLD_MS = 450
/** In pixels. The list scrolls while the pointer is this close to an edge. */
const EDGE = 32
const SCROLL_STEP = 6
/** In pixels. The dragged entry is shown above the finger, which would otherwise cover it. */
const FINGER = 56

interface TreeDragOptions {
  /** Undefined disables dragging. */
  onMove: ((source: string, folder: string) => void) | undefined
  /** Called when the pointer has rested on a folder. */
  onRest: (folder: string) => void
}

/**
 * Moves the entries of a tree by dragging, on touch screens after a long press. Drop targets have a `data-drop`
 * attribute, and the element around the tree's scroll container gets the ref `frame`.
 * With the keyboard, Ctrl+X picks up an entry and Ctrl+V drops it.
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
    // If there is no such listener when the touch begins, browsers may ignore those that are added later, and scroll.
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
      // Only after the pointer has been away from the edge. Otherwise the list would scroll when an entry near the edge
      // is picked up.
      if (y < top + EDGE && y < lowest - EDGE) list.scrollTop -= SCROLL_STEP
      else if (y > bottom - EDGE && y > highest + EDGE) list.scrollTop += SCROLL_STEP
      // The user may also scroll with the mouse wheel.
      if (list.scrollTop !== scrolledTo) aim()
      scrolledTo = list.scrollTop
    }

    function move(moved: PointerEvent) {
      // The browser may have swallowed the `pointerup` event, for example by opening a menu.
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
      // The browser fires no click if the pointer has slipped to another row.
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
    // The click that follows a drag must not open the entry.
    const ignoreClick = (clicked: Event) => isMoving && clicked.stopPropagation()
    window.addEventListener('click', ignoreClick, { capture: true, signal: last.signal })
    if (!isTouch) return
    // The browser's context menu for a long press would end the touch.
    window.addEventListener('contextmenu', (asked) => asked.preventDefault(), { capture: true, signal })
    // Attached to the pressed element, because it receives touch events even after its row was scrolled out of the
    // list.
    const holdPage = (touch: Event) => isMoving && touch.preventDefault()
    event.currentTarget.addEventListener('touchmove', holdPage, { passive: false, signal })
    event.currentTarget.addEventListener('touchend', holdPage, { signal: last.signal })
  }

  function put(source: string, target: string) {
    const folder = target === ROOT_DROP_ID ? '' : target
    if (target === ROOT_DROP_ID || canDrop(source, folder)) latest.current.onMove?.(source, folder)
  }

  /** The entry that Ctrl+X picked up. */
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
