/**
 * Keeps input from what it wasn't meant for, ahead of everything else on the page:
 * - the rest of a double click or tap, or of a held Enter, once something else has come in the place of what was
 *   pressed: the next row and its bin, "Stop" where "Send" was;
 * - the keys by which an input method composes a word.
 *
 * It knows a button by its element and its name. So in rows that are keyed by their place the button names its row.
 */
export function ignoreStrayInput() {
  let pressed: Meaning | undefined
  let lastPress: MouseEvent | undefined
  /** When the row of the last press has gone, which a slow line may delay. */
  let goneAt = 0
  let isTouch = false

  function follow(event: UIEvent, isFirst: boolean) {
    const meant = meaningOf(event.target)
    if (isFirst) {
      // A menu is open already when the click follows the button's going down.
      if (event.type !== 'click' || meant?.control !== pressed?.control) pressed = meant
    } else if (meant?.control !== pressed?.control || meant?.does !== pressed?.does) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }

  /** Phones count no taps, and a hand that is slower than a double click still means the row that has gone. */
  function goesOn(event: MouseEvent): boolean {
    if (event.detail > 1) return true
    if (!lastPress || !isSamePlace(event, lastPress)) return false
    if (isInPlaceOfRow(event.target, pressed?.control))
      return event.timeStamp - Math.max(goneAt, lastPress.timeStamp) < NEXT_ROW
    return isTouch && event.timeStamp - lastPress.timeStamp < DOUBLE_TAP
  }

  const observer = new MutationObserver(() => {
    if (pressed?.control.isConnected) return
    goneAt = performance.now()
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
  // By the keyboard, and by scripts, a click has no count.
  const followClick = (event: MouseEvent) => {
    if (event.detail === 0) return
    if (event.type === 'mousedown') {
      isFirst = !goesOn(event)
      if (isFirst) lastPress = event
    }
    follow(event, isFirst)
    if (event.type === 'mousedown' && isFirst) {
      observer.disconnect()
      const list = pressed?.control.closest(ROW)?.parentElement
      if (list) observer.observe(list, { childList: true })
    }
    // Screen readers click without a press.
    if (event.type === 'click') isFirst = true
  }
  window.addEventListener('mousedown', followClick, true)
  window.addEventListener('click', followClick, true)
  window.addEventListener(
    'keydown',
    (event) => {
      // Safari tells only by the code that an Enter has ended a word. An editor follows the composition itself.
      const composes = event.isComposing || event.keyCode === 229
      if (composes && !(event.target instanceof HTMLElement && event.target.isContentEditable)) {
        event.stopImmediatePropagation()
        // It would empty a search box.
        if (event.key === 'Escape') event.preventDefault()
      } else if (event.key === 'Enter') follow(event, !event.repeat)
    },
    true,
  )
}

interface Meaning {
  control: Element
  /** The same button may mean another thing a moment later: to stop, or to close what it has opened. */
  does?: string
}

function meaningOf(target: EventTarget | null): Meaning | undefined {
  if (!(target instanceof Element)) return
  const control = target.closest('button, a, summary, [role=option], [role^=menuitem]')
  if (!control) return { control: target }
  return { control, does: `${control.ariaLabel ?? control.textContent} ${control.ariaExpanded}` }
}

/** In milliseconds. */
const DOUBLE_TAP = 500
/** Nobody reads sooner which row has come under their finger. */
const NEXT_ROW = 800

/** Less than from one row to the next. */
function isSamePlace(one: MouseEvent, other: MouseEvent): boolean {
  return Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) < 24
}

/** Not in a form: nothing is lost there until it is saved. */
function isInPlaceOfRow(target: EventTarget | null, former: Element | undefined): boolean {
  const row = former?.closest(ROW)
  return !!row && !row.isConnected && target instanceof Element && !!target.closest(ROW) && !target.closest('form')
}

const ROW = 'li, tr, [role=row], [role=listitem]'
