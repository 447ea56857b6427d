/**
 * Keeps a press on a button that moves under the pointer: the field that is left for it may tell its problem only then,
 * in a line of its own, and the browser clicks on whatever has come in the button's place.
 */
export function keepMovedPress() {
  let press: { button: HTMLElement; top: number; event: MouseEvent } | undefined
  window.addEventListener(
    'mousedown',
    (event) => {
      const button = event.target instanceof Element && event.target.closest<HTMLElement>('button:not([aria-haspopup])')
      const leavesField = document.activeElement?.matches('input, textarea')
      press = button && leavesField ? { button, top: button.getBoundingClientRect().top, event } : undefined
    },
    true,
  )
  window.addEventListener(
    'mouseup',
    ({ target, clientX, clientY }) => {
      if (!press) return
      const { button, top, event } = press
      press = undefined
      const isSlip = Math.hypot(clientX - event.clientX, clientY - event.clientY) > 8
      const isStillThere = target instanceof Node && button.contains(target)
      if (!isSlip && !isStillThere && button.getBoundingClientRect().top !== top) button.click()
    },
    true,
  )
}
