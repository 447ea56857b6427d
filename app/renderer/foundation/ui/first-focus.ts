import { focusQuietly } from '@/foundation/hooks/use-field-visit'

/**
 * Gives the focus to where somebody begins in a window: the first field, else the first control below the heading. A
 * switch or two above what one types are passed over. On a touch device the keyboard jumps up only where typing comes
 * first. Without such a place the window itself has the focus. What loads later counts too, until its user does
 * something.
 */
export function giveFirstFocus(contents: HTMLElement) {
  const window = contents.parentElement ?? contents
  // A field may have asked for it by `autoFocus`.
  if (window.contains(document.activeElement)) return
  let given = window
  function begin() {
    given = placeToBegin(contents) ?? window
    if (given !== document.activeElement) focusQuietly(given)
  }
  begin()

  const observer = new MutationObserver(() => {
    const { activeElement } = document
    if (activeElement === given || activeElement === window || activeElement === document.body) begin()
    else observer.disconnect()
  })
  observer.observe(contents, { childList: true, subtree: true, attributeFilter: ['disabled'] })
  for (const type of ['pointerdown', 'keydown', 'input', 'wheel'])
    window.addEventListener(type, () => observer.disconnect(), { once: true, capture: true, passive: true })
}

const TYPED = ':read-write, [role=combobox]'
const FIELD = `${TYPED}, input, [role=switch], [role=checkbox], [role=radio]`
const CONTROL = `${FIELD}, a[href], button, summary, [tabindex]`

function placeToBegin(contents: HTMLElement): HTMLElement | undefined {
  const { top, bottom } = contents.getBoundingClientRect()
  const isAbove = (one: Element, line: number) => one.getBoundingClientRect().top < line
  const inView = [...contents.querySelectorAll<HTMLElement>(CONTROL)].filter(
    (one) =>
      one.tabIndex >= 0 &&
      one.getClientRects().length > 0 &&
      isAbove(one, bottom) &&
      !one.matches(':disabled, [data-dialog-header] *'),
  )
  const [first] = inView
  if (matchMedia('(pointer: coarse)').matches) return first?.matches(':read-write') ? first : undefined
  // The only button below the contents closes the window.
  if (inView.length === 1 && first?.matches('[data-dialog-footer] *')) return
  return (
    inView.find((one) => one.matches(TYPED) && isAbove(one, (top + bottom) / 2)) ??
    inView.find((one) => one.matches(FIELD)) ??
    first
  )
}
