/** Converts a share from 0 to 1 to a whole percentage. The server omits a share of 0. */
export function wholePercent(share = 0): number {
  return Math.round(Math.min(1, Math.max(0, share)) * 100)
}
