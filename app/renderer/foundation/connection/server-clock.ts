/** How far this device's clock is ahead of the server's, in milliseconds. Negative if it is behind. */
let offset: number | undefined

/** Estimates the server's clock by the `Date` header of a response whose request was sent at `sentAt`. */
export function syncServerClock(date: string | null, sentAt: number) {
  const serverDate = Date.parse(date ?? '')
  if (Number.isNaN(serverDate)) return
  // The header contains whole seconds, and a time between request and response.
  const difference = Math.max(0, sentAt - serverDate - 1000) || Math.min(0, Date.now() - serverDate)
  // Responses from the browser's cache have an old date, so the smallest difference is used.
  if (offset !== undefined && Math.abs(difference) >= Math.abs(offset)) return
  const hasChanged = Math.abs(difference - (offset ?? 0)) > TOLERANCE
  offset = difference
  if (hasChanged) for (const listener of listeners) listener()
}

const TOLERANCE = 5000
const listeners = new Set<() => void>()

/**
 * Calls the listener when the estimate changes by more than 5 s. That may happen shortly after the start, because only
 * responses of the REST API contain the server's time. Returns a function that unsubscribes.
 */
export function onClockSync(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/**
 * Converts a time of this device's clock to the server's. Use it instead of `Date.now()` to compare with a time from
 * the server, such as an expiry date.
 */
export function serverTime(moment = Date.now()): number {
  return moment - (offset ?? 0)
}
