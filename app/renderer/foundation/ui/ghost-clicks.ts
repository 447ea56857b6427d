/**
 * Ignores input that was meant for an element that is no longer there. It runs before all other handlers of the page,
 * and covers:
 *
 * - the second click of a double click or double tap, and the repeats of a held Enter, if another element has replaced
 *   the clicked one: the delete button of the next row, or "Stop" in the place of "Send";
 * - the keys with which an input method composes a word.
 *
 * A control is recognized by its element and its label. So if rows have their index as React key, the labels of their
 * buttons have to contain the name of the row.
 */
export function ignoreGhostClicks() {
  let clicked: Target | undefined
  let lastClick: MouseEvent | undefined
  /** When the row of the last click was removed, which may take a while on a slow connection. */
  let rowRemovedAt = 0
  let isTouch = false

  /** Remembers the target of a first click or key press, and blocks a repeated one that has another target. */
  function check(event: UIEvent, isFirst: boolean) {
    const current = targetOf(event.target)
    if (isFirst) {
      // A menu opens on `mousedown`, which changes its button. For the `click` that follows, the first state counts.
      if (event.type !== 'click' || current?.control !== clicked?.control) clicked = current
    } else if (current?.control !== clicked?.control || current?.action !== clicked?.action) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }

  /**
   * Whether the click continues the previous one. Phones don't count taps, and someone who clicks slowly may still mean
   * the row that was removed.
   */
  function continuesLastClick(event: MouseEvent): boolean {
    if (event.detail > 1) return true
    if (!lastClick || !isSamePlace(event, lastClick)) return false
    if (isInPlaceOfRow(event.target, clicked?.control))
      return event.timeStamp - Math.max(rowRemovedAt, lastClick.timeStamp) < NEXT_ROW
    return isTouch && event.timeStamp - lastClick.timeStamp < DOUBLE_TAP
  }

  const observer = new MutationObserver(() => {
    if (clicked?.control.isConnected) return
    rowRemovedAt = performance.now()
    observer.disconnect()
  })

  window.addEventListener(
    'pointerdown',
    ({ pointerType }) => {
      isTouch = pointerType === 'touch'
    },
    true,
  )
  let isFirst = true
  const handleClick = (event: MouseEvent) => {
    // Clicks by the keyboard and by scripts have no count.
    if (event.detail === 0) return
    if (event.type === 'mousedown') {
      isFirst = !continuesLastClick(event)
      if (isFirst) lastClick = event
    }
    check(event, isFirst)
    if (event.type === 'mousedown' && isFirst) {
      observer.disconnect()
      const list = clicked?.control.closest(ROW)?.parentElement
      if (list) observer.observe(list, { childList: true })
    }
    // Screen readers click without a `mousedown`.
    if (event.type === 'click') isFirst = true
  }
  window.addEventListener('mousedown', handleClick, true)
  window.addEventListener('click', handleClick, true)
  window.addEventListener(
    'keydown',
    (event) => {
      // In Safari only the key code shows that Enter has ended a word. Rich text editors handle compositions
      // themselves.
      const composes = event.isComposing || event.keyCode === 229
      if (composes && !(event.target instanceof HTMLElement && event.target.isContentEditable)) {
        event.stopImmediatePropagation()
        // Otherwise Escape would clear a search field.
        if (event.key === 'Escape') event.preventDefault()
      } else if (event.key === 'Enter') check(event, !event.repeat)
    },
    true,
  )
}

interface Target {
  control: Element
  /**
   * What the control does now. The same button may have another function a moment later, such as closing the menu that
   * it has opened.
   */
  action?: string
}

function targetOf(target: EventTarget | null): Target | undefined {
  if (!(target instanceof Element)) return
  const control = target.closest('button, a, summary, [role=option], [role^=menuitem]')
  if (!control) return { control: target }
  return { control, action: `${control.ariaLabel ?? control.textContent} ${control.ariaExpanded}` }
}

/** In milliseconds. */
const DOUBLE_TAP = 500
/** In milliseconds. Users need about as long to notice that another row has moved under the pointer. */
const NEXT_ROW = 800

/** 24 pixels are less than the distance between two rows. */
function isSamePlace(one: MouseEvent, other: MouseEvent): boolean {
  return Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) < 24
}

/**
 * Whether the target is in a row that may have replaced the clicked one. Forms are exempt, because nothing in them is
 * lost before it is saved.
 */
function isInPlaceOfRow(target: EventTarget | null, previous: Element | undefined): boolean {
  const row = previous?.closest(ROW)
  return !!row && !row.isConnected && target instanceof Element && !!target.closest(ROW) && !target.closest('form')
}

const ROW = 'li, tr, [role=row], [role=listitem]'
