import { useEffect } from 'react'

/** Sets the CSS variable `--keyboard-height` to the height that a phone's on-screen keyboard covers. */
export function useKeyboardInset() {
  useEffect(() => {
    const viewport = window.visualViewport
    if (!viewport) return
    const { style } = document.documentElement
    const update = () => {
      // Pinch zoom also reduces the height of the viewport, without any keyboard.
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
