import { useEffect, useState } from 'react'

/**
 * Whether a block is complete, so that it can be highlighted or rendered as a diagram. An open block also counts as
 * complete after a pause, because the answer may have been interrupted.
 */
export function useIsIdle(text: string, isOpen: boolean): boolean {
  const [still, setStill] = useState<string>()

  useEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => setStill(text), STILL_AFTER_MS)
    return () => clearTimeout(timer)
  }, [text, isOpen])

  return !isOpen || still === text
}

const STILL_AFTER_MS = 3_000
