import { useEffect, useRef, useState } from 'react'

/**
 * Whether to show that something loads: only once it has taken `delay`, then for at least `minimum`, so that nothing
 * flickers.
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
