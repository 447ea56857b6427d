import { useEffect, useState } from 'react'
import { onClockSync, serverTime } from '@/foundation/connection/server-clock'

/**
 * The current time. While `isNeeded`, it is updated at the interval, and also when the data on screen has been
 * refetched (`refetchedAt`).
 */
export function useNow(interval: number, isNeeded: boolean, refetchedAt: number): number {
  const [now, setNow] = useState(() => serverTime())
  // biome-ignore lint/correctness/useExhaustiveDependencies: the time must also be updated after a refetch
  useEffect(() => {
    if (!isNeeded) return
    const update = () => setNow(serverTime())
    update()
    const timer = setInterval(update, interval)
    const stop = onClockSync(update)
    return () => {
      clearInterval(timer)
      stop()
    }
  }, [interval, isNeeded, refetchedAt])
  return now
}
