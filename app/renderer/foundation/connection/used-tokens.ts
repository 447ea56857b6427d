/** The maximum time until other tabs see a change of `localStorage`, in milliseconds. */
export const MAX_STORAGE_DELAY = 10_000

/**
 * Tells all tabs that a refresh token has been used, by holding a Web Lock named after it. `localStorage` isn't
 * reliable here: other tabs may still read the old value for a moment.
 */
export function markTokenUsed(refreshToken: string): Promise<void> {
  return new Promise((resolve) => {
    const holdLock = () => {
      resolve()
      return new Promise((end) => setTimeout(end, MAX_STORAGE_DELAY))
    }
    if (navigator.locks) navigator.locks.request(lockOf(refreshToken), { mode: 'shared' }, holdLock).catch(resolve)
    else resolve()
  })
}

/** Whether any tab has used or revoked the token in the last 10 seconds. */
export async function isTokenUsed(refreshToken: string): Promise<boolean> {
  const locks = await navigator.locks?.query().catch(() => undefined)
  return locks?.held?.some(({ name }) => name === lockOf(refreshToken)) === true
}

function lockOf(refreshToken: string): string {
  return `tavelmir:used:${refreshToken}`
}
