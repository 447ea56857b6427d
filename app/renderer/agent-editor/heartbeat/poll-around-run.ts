import { serverTime } from '@/foundation/connection/server-clock'

const DELAY_AFTER_RUN = 1000
const POLL_INTERVAL = 5000
/** The delay of a timer has 32 bits. With a longer one it would fire immediately. */
const MAX_TIMER_DELAY = 2 ** 31 - 1

/**
 * Calls `fetch` one second after the next run is due, or immediately if the run is overdue, and then every five
 * seconds. Returns a function that stops the polling. When a response contains a later run, stop it and start again.
 */
export function pollAroundRun(nextRunAt: string, fetch: () => void): () => void {
  const due = Date.parse(nextRunAt)
  const start = due > serverTime() ? due + DELAY_AFTER_RUN : due
  let timer: ReturnType<typeof setTimeout> | undefined

  function wait() {
    const left = start - serverTime()
    if (left > 0) timer = setTimeout(wait, Math.min(left, MAX_TIMER_DELAY))
    else poll()
  }
  function poll() {
    fetch()
    timer = setTimeout(poll, POLL_INTERVAL)
  }

  if (!Number.isNaN(due)) wait()
  return () => clearTimeout(timer)
}
