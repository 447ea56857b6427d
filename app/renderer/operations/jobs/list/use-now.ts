import { useEffect, useState } from 'react'
import { onServerTime, serverTime } from '@/foundation/connection/server-clock'

/**
 * The current time. While `isNeeded`, it is updated at the interval, and also when the data on screen has been
 * refetched (`readAt`).
 */
export function useNow(interval: number, isNeeded: boolean, readAt: number): number {
  const [now, setNow] = useState(() => serverTime())
  // biome-ignore lint/correctness/useExhaustiveDependencies: the time must also be updated after a refetch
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
