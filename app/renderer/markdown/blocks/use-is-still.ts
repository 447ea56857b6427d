import { useEffect, useState } from 'react'

/**
 * Whether a block is ready for what runs only once. An open block counts as finished when nothing has arrived for a
 * while: the answer may have broken off before its end.
 */
export function useIsStill(text: string, isOpen: boolean): boolean {
  const [still, setStill] = useState<string>()

  useEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => setStill(text), STILL_AFTER_MS)
    return () => clearTimeout(timer)
  }, [text, isOpen])

  return !isOpen || still === text
}

const STILL_AFTER_MS = 3_000
