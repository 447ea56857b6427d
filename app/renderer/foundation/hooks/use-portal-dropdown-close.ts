import { type RefObject, useEffect, useEffectEvent } from 'react'

interface DropdownClosing {
  open: boolean
  onClose: () => void
  /** The elements that belong to the dropdown: its field and its list. */
  ignore: RefObject<Element | null>[]
  closeOnOutsideScroll?: boolean
  closeOnResize?: boolean
  closeOnEscape?: boolean
}

/** Closes a dropdown list that is rendered in a portal: on a click or scroll outside, on resize and on Escape. */
export function usePortalDropdownClose({
  open,
  onClose,
  ignore,
  closeOnOutsideScroll = true,
  closeOnResize = true,
  closeOnEscape = true,
}: DropdownClosing) {
  const close = useEffectEvent(onClose)
  const closeFromOutside = useEffectEvent((event: Event) => {
    if (!ignore.some(({ current }) => current?.contains(event.target as Node))) onClose()
  })

  useEffect(() => {
    if (!open) return
    const listeners = new AbortController()
    const closeByEscape = (event: KeyboardEvent) => {
      if (event.key === 'Escape') close()
    }
    // Registered in the next tick, because the click that opened the list is still bubbling.
    const start = setTimeout(() => {
      const options = { signal: listeners.signal, capture: true }
      document.addEventListener('pointerdown', (event) => closeFromOutside(event), options)
      if (closeOnEscape) document.addEventListener('keydown', closeByEscape, options)
      if (closeOnOutsideScroll) window.addEventListener('scroll', (event) => closeFromOutside(event), options)
      if (closeOnResize) window.addEventListener('resize', () => close(), options)
    })
    return () => {
      clearTimeout(start)
      listeners.abort()
    }
  }, [open, closeOnOutsideScroll, closeOnResize, closeOnEscape])
}
