import { useEffect, useState } from 'react'
import { serverTime } from '@/foundation/connection/server-clock'

/** The time, renewed every so many milliseconds while something on screen depends on it. */
export function useNow(interval: number, isNeeded: boolean): number {
  const [now, setNow] = useState(() => serverTime())
  useEffect(() => {
    if (!isNeeded) return
    setNow(serverTime())
    const timer = setInterval(() => setNow(serverTime()), interval)
    return () => clearInterval(timer)
  }, [interval, isNeeded])
  return now
}
