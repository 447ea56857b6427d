/** How long what a tab has stored may take to reach the other tabs, at the very most. */
export const LONGEST_DELAY = 10_000

/**
 * Tells all tabs that a refresh token is used up. Other tabs may read the old storage for a moment after it was written;
 * locks alone keep their order from tab to tab, so the message is one.
 */
export function markUsed(refreshToken: string): Promise<void> {
  return new Promise((marked) => {
    const hold = () => {
      marked()
      return new Promise((end) => setTimeout(end, LONGEST_DELAY))
    }
    if (navigator.locks) navigator.locks.request(lockOf(refreshToken), { mode: 'shared' }, hold).catch(marked)
    else marked()
  })
}

/** Whether some tab has used the token up, or signed out with it, a moment ago. */
export async function isUsed(refreshToken: string): Promise<boolean> {
  const locks = await navigator.locks?.query().catch(() => undefined)
  return locks?.held?.some(({ name }) => name === lockOf(refreshToken)) === true
}

function lockOf(refreshToken: string): string {
  return `tavelmir:used:${refreshToken}`
}
