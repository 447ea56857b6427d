import { useEffect, useState } from 'react'

/**
 * Stays true for `minimum` milliseconds after loading has ended, so that a refresh icon visibly spins even when the
 * response is fast.
 */
export function useMinLoading(loading: boolean, minimum = 600): boolean {
  const [isExtended, setExtended] = useState(loading)

  useEffect(() => {
    if (loading) {
      setExtended(true)
      return
    }
    const timer = setTimeout(() => setExtended(false), minimum)
    return () => clearTimeout(timer)
  }, [loading, minimum])

  return loading || isExtended
}
