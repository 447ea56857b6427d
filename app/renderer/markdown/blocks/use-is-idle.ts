import { useEffect, useState } from 'react'

/**
 * Whether a block is complete, so that it can be highlighted or rendered as a diagram. An open block also counts as
 * complete after a pause, because the answer may have been interrupted.
 */
export function useIsIdle(text: string, isOpen: boolean): boolean {
  const [idleText, setIdleText] = useState<string>()

  useEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => setIdleText(text), IDLE_AFTER_MS)
    return () => clearTimeout(timer)
  }, [text, isOpen])

  return !isOpen || idleText === text
}

const IDLE_AFTER_MS = 3_000
