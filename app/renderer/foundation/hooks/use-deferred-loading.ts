import { useEffect, useRef, useState } from 'react'

/**
 * Prevents flickering loading indicators: returns true once loading has taken `delay` milliseconds, and then for at
 * least `minimum` milliseconds.
 */
export function useDeferredLoading(loading: boolean, delay = 200, minimum = 400): boolean {
  const [shown, setShown] = useState(false)
  const shownAt = useRef(0)

  useEffect(() => {
    if (loading === shown) return
    const wait = loading ? delay : shownAt.current + minimum - performance.now()
    const timer = setTimeout(() => {
      shownAt.current = performance.now()
      setShown(loading)
    }, wait)
    return () => clearTimeout(timer)
  }, [loading, shown, delay, minimum])

  return shown
}
