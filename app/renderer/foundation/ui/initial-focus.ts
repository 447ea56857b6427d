import { focusWithoutOpening } from '@/foundation/hooks/use-field-focus'

/**
 * Sets the initial focus of a dialog: to the first text field if it is in the upper half, otherwise to the first field
 * of any kind, or to the first control below the header. On touch devices only a text field that comes first is
 * focused, because the on-screen keyboard opens with it. If nothing fits, the dialog itself gets the focus.
 *
 * Content that loads later is taken into account until the user does something.
 */
export function setInitialFocus(contents: HTMLElement) {
  const dialog = contents.parentElement ?? contents
  // A field with `autoFocus` has the focus already.
  if (dialog.contains(document.activeElement)) return
  let focused = dialog
  function focusFirst() {
    focused = findInitialFocus(contents) ?? dialog
    if (focused !== document.activeElement) focusWithoutOpening(focused)
  }
  focusFirst()

  const observer = new MutationObserver(() => {
    const { activeElement } = document
    if (activeElement === focused || activeElement === dialog || activeElement === document.body) focusFirst()
    else observer.disconnect()
  })
  observer.observe(contents, { childList: true, subtree: true, attributeFilter: ['disabled'] })
  for (const type of ['pointerdown', 'keydown', 'input', 'wheel'])
    dialog.addEventListener(type, () => observer.disconnect(), { once: true, capture: true, passive: true })
}

const TYPED = ':read-write, [role=combobox]'
const FIELD = `${TYPED}, input, [role=switch], [role=checkbox], [role=radio]`
const CONTROL = `${FIELD}, a[href], button, summary, [tabindex]`

function findInitialFocus(contents: HTMLElement): HTMLElement | undefined {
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
  // A single control in the footer is the button that closes the dialog.
  if (inView.length === 1 && first?.matches('[data-dialog-footer] *')) return
  return (
    inView.find((one) => one.matches(TYPED) && isAbove(one, (top + bottom) / 2)) ??
    inView.find((one) => one.matches(FIELD)) ??
    first
  )
}
