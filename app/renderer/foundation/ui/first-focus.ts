/**
 * Where somebody begins in a window: the first field to type or choose in, else the first control below the heading. On
 * a touch device no keyboard jumps up for a field that stands further down. While the contents load the window itself
 * has the focus, and hands it on when they come, unless its user has done something meanwhile.
 */
export function firstFocus(contents: HTMLElement): HTMLElement {
  const window = contents.parentElement ?? contents
  const place = placeToBegin(contents)
  if (place) return place

  const observer = new MutationObserver(() => {
    const late = placeToBegin(contents)
    if (!late) return
    stop()
    if (document.activeElement === window || !window.contains(document.activeElement)) late.focus()
  })
  const stop = () => observer.disconnect()
  observer.observe(contents, { childList: true, subtree: true, attributeFilter: ['disabled'] })
  for (const type of ['pointerdown', 'keydown']) window.addEventListener(type, stop, { once: true, capture: true })
  return window
}

const FIELD = ':read-write, [role=combobox]'
const CONTROL = `${FIELD}, a[href], button, input, summary, [tabindex]`

function placeToBegin(contents: HTMLElement): HTMLElement | undefined {
  const controls = [...contents.querySelectorAll<HTMLElement>(CONTROL)].filter(
    (one) => one.tabIndex >= 0 && !one.matches(':disabled, [data-dialog-header] *') && one.getClientRects().length > 0,
  )
  const isLoading = contents.querySelector('[data-skeleton]')
  if (matchMedia('(pointer: coarse)').matches) return controls[0]?.matches(':read-write') ? controls[0] : undefined
  return controls.find((one) => one.matches(FIELD)) ?? (isLoading ? undefined : controls[0])
}
