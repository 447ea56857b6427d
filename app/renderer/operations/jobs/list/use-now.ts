import { useEffect, useState } from 'react'
import { onServerTime, serverTime } from '@/foundation/connection/server-clock'

/**
 * The time, renewed every so many milliseconds while something on screen depends on it, and whenever that was read
 * again (`readAt`).
 */
export function useNow(interval: number, isNeeded: boolean, readAt: number): number {
  const [now, setNow] = useState(() => serverTime())
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was read at another time is looked at anew
  useEffect(() => {
    if (!isNeeded) return
    const look = () => setNow(serverTime())
    look()
    const timer = setInterval(look, interval)
    const stop = onServerTime(look)
    return () => {
      clearInterval(timer)
      stop()
    }
  }, [interval, isNeeded, readAt])
  return now
}
