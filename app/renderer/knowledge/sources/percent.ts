/** A share from 0 to 1 in whole percent. The platform leaves out a 0. */
export function wholePercent(share = 0): number {
  return Math.round(Math.min(1, Math.max(0, share)) * 100)
}
