/**
 * Keeps input from what it wasn't meant for, ahead of everything else on the page:
 * - the rest of a double click, or of a held Enter, once something else has come in the place of what was pressed: the
 *   next row and its bin, "Stop" where "Send" was;
 * - the keys by which an input method composes a word.
 */
export function ignoreStrayInput() {
  let pressed: Meaning | undefined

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

  // By the keyboard, and by scripts, a click has no count.
  const followClick = (event: MouseEvent) => event.detail > 0 && follow(event, event.detail === 1)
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
