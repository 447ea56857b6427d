import { useEffect, useState } from 'react'

/** The time, renewed every so many milliseconds while something on screen depends on it. */
export function useNow(interval: number, isNeeded: boolean): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!isNeeded) return
    setNow(Date.now())
    const timer = setInterval(() => setNow(Date.now()), interval)
    return () => clearInterval(timer)
  }, [interval, isNeeded])
  return now
}
