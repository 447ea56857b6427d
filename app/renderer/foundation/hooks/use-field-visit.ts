import { type FocusEvent, useRef } from 'react'

let isQuiet = false

/** For a focus that the user hasn't moved: a field gets it without opening its list. */
export function focusQuietly(element: HTMLElement) {
  isQuiet = true
  element.focus({ preventScroll: true })
  isQuiet = false
}

/**
 * Focus handlers for a field that opens a list when the user comes to it and closes it when the user leaves. A switch
 * to another window and back is neither, though the browser takes the focus away for it and gives it back. A lost
 * connection hides the field with its screen (`isHidden`): who was typing goes on afterwards.
 */
export function useFieldVisit(onEnter: () => void, onLeave: (isHidden: boolean) => void) {
  const isAway = useRef(false)
  return {
    onFocus() {
      if (!isAway.current && !isQuiet) onEnter()
      isAway.current = false
    },
    onBlur({ currentTarget }: FocusEvent) {
      // Only a field whose whole window lost the focus still is the active element.
      isAway.current = document.activeElement === currentTarget
      if (!isAway.current) onLeave(currentTarget.checkVisibility?.() === false)
    },
  }
}
