import { useEffect } from 'react'

/** Tells the page as `--keyboard-height` how much of it a phone's keyboard covers. */
export function useKeyboardInset() {
  useEffect(() => {
    const viewport = window.visualViewport
    if (!viewport) return
    const { style } = document.documentElement
    const update = () => {
      // On a page that two fingers have enlarged less is visible without a keyboard, too.
      const visible = Math.round(viewport.height * viewport.scale)
      style.setProperty('--keyboard-height', `${Math.max(0, window.innerHeight - visible)}px`)
    }
    update()
    viewport.addEventListener('resize', update)
    viewport.addEventListener('scroll', update)
    return () => {
      viewport.removeEventListener('resize', update)
      viewport.removeEventListener('scroll', update)
      style.removeProperty('--keyboard-height')
    }
  }, [])
}
