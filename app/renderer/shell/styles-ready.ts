import { watchFetching } from '@/foundation/connection/fetched-ahead'
import { loadCode } from '@/foundation/connection/load-code'

/**
 * Resolves once the stylesheet has loaded, or failed for good. `inline-bootstrap.ts` inserts it so that it doesn't
 * block scripts, but the first render has to wait for it.
 */
export function stylesReady(): Promise<void> {
  return loadCode(fetchStyles).catch(() => {})
}

async function fetchStyles() {
  const asked = document.querySelector<HTMLLinkElement>('link[rel=stylesheet][data-fetching]')
  if (!asked) return
  const link = asked.dataset.fetching === 'failed' ? (asked.cloneNode() as HTMLLinkElement) : asked
  if (link !== asked) {
    watchFetching(link)
    asked.replaceWith(link)
  }
  await new Promise((resolve, reject) => {
    link.addEventListener('load', resolve)
    link.addEventListener('error', reject)
  })
}
