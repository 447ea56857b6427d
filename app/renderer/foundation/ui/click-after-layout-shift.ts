/**
 * Completes a click on a button that moves between `mousedown` and `mouseup`. This happens when the click leaves a
 * field that then shows an error in a new line: the pointer is no longer over the button, and the browser wouldn't
 * click it.
 */
export function keepClickAfterLayoutShift() {
  let mouseDown: { button: HTMLElement; top: number; event: MouseEvent } | undefined
  window.addEventListener(
    'mousedown',
    (event) => {
      const button = event.target instanceof Element && event.target.closest<HTMLElement>('button:not([aria-haspopup])')
      const leavesField = document.activeElement?.matches('input, textarea')
      mouseDown = button && leavesField ? { button, top: button.getBoundingClientRect().top, event } : undefined
    },
    true,
  )
  window.addEventListener(
    'mouseup',
    ({ target, clientX, clientY }) => {
      if (!mouseDown) return
      const { button, top, event } = mouseDown
      mouseDown = undefined
      const isDrag = Math.hypot(clientX - event.clientX, clientY - event.clientY) > 8
      const isOverButton = target instanceof Node && button.contains(target)
      if (!isDrag && !isOverButton && button.getBoundingClientRect().top !== top) button.click()
    },
    true,
  )
}
