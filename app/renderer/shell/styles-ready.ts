import { importWithRetry } from '@/foundation/connection/import-with-retry'
import { trackPreload } from '@/foundation/connection/preloaded-files'

/**
 * Resolves once the stylesheet has loaded, or failed for good. `inline-bootstrap.ts` inserts it so that it doesn't
 * block scripts, but the first render has to wait for it.
 */
export function stylesReady(): Promise<void> {
  return importWithRetry(fetchStyles).catch(() => {})
}

async function fetchStyles() {
  const asked = document.querySelector<HTMLLinkElement>('link[rel=stylesheet][data-fetching]')
  if (!asked) return
  const link = asked.dataset.fetching === 'failed' ? (asked.cloneNode() as HTMLLinkElement) : asked
  if (link !== asked) {
    trackPreload(link)
    asked.replaceWith(link)
  }
  await new Promise((resolve, reject) => {
    link.addEventListener('load', resolve)
    link.addEventListener('error', reject)
  })
}
