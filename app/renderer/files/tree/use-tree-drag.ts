import { type PointerEvent as ReactPointerEvent, useEffect, useRef, useState } from 'react'
import { type FileEntry, parentFolder } from '@/foundation/files/file-tree'
import { translator } from '@/foundation/texts/translator'
import { announce } from '@/foundation/ui/announcer'
import { canDrop } from './tree-rows'

const ignore = () => {}

/** The drop target for the root of the tree. */
export const ROOT_DROP_ID = '__root__'

/** Dropping an entry on a file moves it to that file's folder. */
export function dropIdOf({ path, isDir }: FileEntry): string {
  return (isDir ? path : parentFolder(path)) || ROOT_DROP_ID
}

interface Drag {
  path: string
  x: number
  y: number
  target?: string
}

/** In pixels. A finger that moves further before the long press is scrolling. */
const SCROLL_THRESHOLD = 8
/** In pixels, half a row. A shorter mouse movement is a click, because hands aren't perfectly steady. */
const DRAG_THRESHOLD = 16
const HOVER_MS = 800
/** The duration of a long press. A finger that moves earlier is scrolling. */
const LONG_PRESS_MS = 450
/** In pixels. The list scrolls while the pointer is this close to an edge. */
const SCROLL_EDGE = 32
const SCROLL_STEP = 6
/** In pixels. The dragged entry is shown above the finger, which would otherwise cover it. */
const TOUCH_OFFSET = 56

interface TreeDragOptions {
  /** Undefined disables dragging. */
  onMove: ((source: string, folder: string) => void) | undefined
  /** Called when the pointer has rested on a folder. */
  onHover: (folder: string) => void
}

/**
 * Moves the entries of a tree by dragging, on touch screens after a long press. Drop targets have a `data-drop`
 * attribute, and the element around the tree's scroll container gets the ref `containerRef`.
 * With the keyboard, Ctrl+X picks up an entry and Ctrl+V drops it.
 */
export function useTreeDrag({ onMove, onHover }: TreeDragOptions) {
  const [drag, setDrag] = useState<Drag>()
  const latest = useRef({ onMove, onHover })
  useEffect(() => {
    latest.current = { onMove, onHover }
  })
  const end = useRef<() => void>(undefined)
  useEffect(() => () => end.current?.(), [])

  const scroller = useRef<Element>(null)
  function containerRef(element: HTMLElement | null) {
    if (!element) return
    scroller.current = element.firstElementChild
    // If there is no such listener when the touch begins, browsers may ignore those that are added later, and scroll.
    element.addEventListener('touchmove', ignore, { passive: false })
    return () => element.removeEventListener('touchmove', ignore)
  }

  function startDrag(event: ReactPointerEvent, path: string) {
    if (!onMove || event.button !== 0) return
    end.current?.()
    const [listeners, afterClick] = [new AbortController(), new AbortController()]
    const { signal } = listeners
    const isTouch = event.pointerType === 'touch'
    let { clientX: x, clientY: y } = event
    const from = { x, y }
    const row = event.currentTarget as HTMLElement
    let [highest, lowest] = [y, y]
    let isCarried = false
    let isDragging = false
    let target: string | undefined
    let hoverTimer: ReturnType<typeof setTimeout> | undefined
    let animationFrame = 0
    let scrolledTo: number | undefined

    function pickUp() {
      isDragging = true
      updateTarget()
      animationFrame = requestAnimationFrame(scrollAtEdge)
    }

    function updateTarget() {
      const elementBelow = isCarried ? document.elementFromPoint(x, y) : undefined
      const next = elementBelow?.closest<HTMLElement>('[data-drop]')?.dataset.drop
      if (next !== target) {
        clearTimeout(hoverTimer)
        target = next
        if (next) hoverTimer = setTimeout(() => latest.current.onHover(next), HOVER_MS)
      }
      setDrag({ path, x, y: isTouch ? y - TOUCH_OFFSET : y, target })
    }

    function scrollAtEdge() {
      animationFrame = requestAnimationFrame(scrollAtEdge)
      const list = scroller.current
      if (!list) return
      const { top, bottom } = list.getBoundingClientRect()
      // Only after the pointer has been away from the edge. Otherwise the list would scroll when an entry near the edge
      // is picked up.
      if (y < top + SCROLL_EDGE && y < lowest - SCROLL_EDGE) list.scrollTop -= SCROLL_STEP
      else if (y > bottom - SCROLL_EDGE && y > highest + SCROLL_EDGE) list.scrollTop += SCROLL_STEP
      // The user may also scroll with the mouse wheel.
      if (list.scrollTop !== scrolledTo) updateTarget()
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
      isCarried ||= distance >= DRAG_THRESHOLD
      if (isDragging) updateTarget()
      else if (isTouch && distance >= SCROLL_THRESHOLD) stop()
      else if (!isTouch && isCarried) pickUp()
    }

    function drop({ target: released }: PointerEvent) {
      stop()
      if (isDragging && target) moveEntry(path, target)
      // The browser fires no click if the pointer has slipped to another row.
      else if (!isDragging && !row.contains(released as Node)) row.click()
    }

    function cancelOnEscape(pressed: KeyboardEvent) {
      if (pressed.key !== 'Escape') return
      pressed.stopPropagation()
      stop()
    }

    const longPressTimer = isTouch ? setTimeout(pickUp, LONG_PRESS_MS) : undefined
    function stop() {
      clearTimeout(longPressTimer)
      clearTimeout(hoverTimer)
      cancelAnimationFrame(animationFrame)
      listeners.abort()
      setTimeout(() => afterClick.abort())
      setDrag(undefined)
    }

    end.current = stop
    window.addEventListener('pointermove', move, { signal })
    window.addEventListener('pointerup', drop, { signal })
    window.addEventListener('pointercancel', stop, { signal })
    window.addEventListener('keydown', cancelOnEscape, { capture: true, signal })
    // The click that follows a drag must not open the entry.
    const ignoreClick = (clicked: Event) => isDragging && clicked.stopPropagation()
    window.addEventListener('click', ignoreClick, { capture: true, signal: afterClick.signal })
    if (!isTouch) return
    // The browser's context menu for a long press would end the touch.
    window.addEventListener('contextmenu', (menuEvent) => menuEvent.preventDefault(), { capture: true, signal })
    // Attached to the pressed element, because it receives touch events even after its row was scrolled out of the
    // list.
    const preventScroll = (touch: Event) => isDragging && touch.preventDefault()
    event.currentTarget.addEventListener('touchmove', preventScroll, { passive: false, signal })
    event.currentTarget.addEventListener('touchend', preventScroll, { signal: afterClick.signal })
  }

  function moveEntry(source: string, target: string) {
    const folder = target === ROOT_DROP_ID ? '' : target
    if (target === ROOT_DROP_ID || canDrop(source, folder)) latest.current.onMove?.(source, folder)
  }

  /** The entry that Ctrl+X picked up. */
  const [cutEntry, setCutEntry] = useState<FileEntry>()
  function handleKeyDown(event: React.KeyboardEvent, entry: FileEntry) {
    if (!onMove) return
    const isCommand = event.ctrlKey || event.metaKey
    if (isCommand && event.key === 'x') {
      setCutEntry(entry)
      announce(translator.t('storage:tree.cut', { name: entry.name }))
    } else if (isCommand && event.key === 'v' && cutEntry) {
      setCutEntry(undefined)
      moveEntry(cutEntry.path, dropIdOf(entry))
    } else if (event.key === 'Escape' && cutEntry) {
      setCutEntry(undefined)
      announce(translator.t('storage:tree.left', { name: cutEntry.name }))
    } else return
    event.preventDefault()
  }

  return { drag, moved: drag?.path ?? cutEntry?.path, containerRef, startDrag, handleKeyDown }
}
