import { type FocusEvent, useRef } from 'react'

let keepsListClosed = false

/** Focuses a field without opening its list, for example to restore the focus after a dialog has closed. */
export function focusWithoutOpening(element: HTMLElement) {
  keepsListClosed = true
  element.focus({ preventScroll: true })
  keepsListClosed = false
}

/**
 * Focus handlers for a field that opens a list on focus and closes it on blur. Switching to another browser window and
 * back triggers neither. `isHidden` is true when a lost connection has hidden the screen: the field should keep its
 * text then.
 */
export function useFieldFocus(onEnter: () => void, onLeave: (isHidden: boolean) => void) {
  const isWindowInactive = useRef(false)
  return {
    onFocus() {
      if (!isWindowInactive.current && !keepsListClosed) onEnter()
      isWindowInactive.current = false
    },
    onBlur({ currentTarget }: FocusEvent) {
      // When the whole browser window loses the focus, the field remains the active element.
      isWindowInactive.current = document.activeElement === currentTarget
      if (!isWindowInactive.current) onLeave(currentTarget.checkVisibility?.() === false)
    },
  }
}
