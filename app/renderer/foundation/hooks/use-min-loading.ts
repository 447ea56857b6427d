import { useEffect, useState } from 'react'

/** True at once, false only `minimum` after the flag has cleared: a spin of a refresh button is seen to the end. */
export function useMinLoading(loading: boolean, minimum = 600): boolean {
  const [held, setHeld] = useState(loading)

  useEffect(() => {
    if (loading) {
      setHeld(true)
      return
    }
    const timer = setTimeout(() => setHeld(false), minimum)
    return () => clearTimeout(timer)
  }, [loading, minimum])

  return loading || held
}
