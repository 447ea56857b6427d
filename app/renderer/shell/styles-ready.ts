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
  const inserted = document.querySelector<HTMLLinkElement>('link[rel=stylesheet][data-fetching]')
  if (!inserted) return
  let link = inserted
  if (inserted.dataset.fetching === 'failed') {
    link = inserted.cloneNode() as HTMLLinkElement
    trackPreload(link)
    inserted.replaceWith(link)
  }
  await new Promise((resolve, reject) => {
    link.addEventListener('load', resolve)
    link.addEventListener('error', reject)
  })
}
