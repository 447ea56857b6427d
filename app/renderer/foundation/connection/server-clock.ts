/** How far this device's clock is ahead of the server's, in milliseconds. Below 0 it is behind. */
let ahead: number | undefined

/** Hears of the server's time from the `Date` of an answer to what was sent at `sentAt`. */
export function hearServerTime(date: string | null, sentAt: number) {
  const told = Date.parse(date ?? '')
  if (Number.isNaN(told)) return
  // It is told in whole seconds, and lies somewhere between the question and its answer.
  const off = Math.max(0, sentAt - told - 1000) || Math.min(0, Date.now() - told)
  // What the browser had kept is older than it seems, so the closest one counts.
  if (ahead !== undefined && Math.abs(off) >= Math.abs(ahead)) return
  const isNews = Math.abs(off - (ahead ?? 0)) > TOLERANCE
  ahead = off
  if (isNews) for (const tell of listeners) tell()
}

const TOLERANCE = 5000
const listeners = new Set<() => void>()

/**
 * Tells when the server's time turns out to be another than was assumed, as it may at the start: the first answers come
 * over the gateway, which tells no time. Returns a function that ends it.
 */
export function onServerTime(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** A moment of this device's clock as the server's has it, for what ends at a time that the server has set. */
export function serverTime(moment = Date.now()): number {
  return moment - (ahead ?? 0)
}
