/** A share from 0 to 1 in whole percent. */
export function wholePercent(share: number): number {
  return Math.round(Math.min(1, Math.max(0, share)) * 100)
}
