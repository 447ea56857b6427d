import { serverTime } from '@/foundation/connection/server-clock'

const AFTER_RUN = 1000
const BETWEEN = 5000
/** Timers count in 32 bits: a longer one fires at once. */
const LONGEST_TIMER = 2 ** 31 - 1

/**
 * Fetches a second after the next run is due, at once when it is overdue, and from then on every five seconds until
 * stopped: a fetch that brings a later run has the caller start anew.
 */
export function pollAroundRun(nextRunAt: string, fetch: () => void): () => void {
  const due = Date.parse(nextRunAt)
  const start = due > serverTime() ? due + AFTER_RUN : due
  let timer: ReturnType<typeof setTimeout> | undefined

  function wait() {
    const left = start - serverTime()
    if (left > 0) timer = setTimeout(wait, Math.min(left, LONGEST_TIMER))
    else poll()
  }
  function poll() {
    fetch()
    timer = setTimeout(poll, BETWEEN)
  }

  if (!Number.isNaN(due)) wait()
  return () => clearTimeout(timer)
}
