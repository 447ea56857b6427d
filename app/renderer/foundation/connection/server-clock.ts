/** How far this device's clock is ahead of the server's, in milliseconds. Below 0 it is behind. */
let ahead: number | undefined

/** Hears of the server's time from the `Date` of an answer to what was sent at `sentAt`. */
export function hearServerTime(date: string | null, sentAt: number) {
  const told = Date.parse(date ?? '')
  if (Number.isNaN(told)) return
  // It is told in whole seconds, and lies somewhere between the question and its answer.
  const off = Math.max(0, sentAt - told - 1000) || Math.min(0, Date.now() - told)
  // What the browser had kept is older than it seems, so the closest one counts.
  if (ahead === undefined || Math.abs(off) < Math.abs(ahead)) ahead = off
}

/** A moment of this device's clock as the server's has it, for what ends at a time that the server has set. */
export function serverTime(moment = Date.now()): number {
  return moment - (ahead ?? 0)
}
