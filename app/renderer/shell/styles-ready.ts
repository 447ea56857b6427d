import { watchFetching } from '@/foundation/connection/fetched-ahead'
import { loadCode } from '@/foundation/connection/load-code'

/**
 * The document asks for the styles in a way that holds no code up. But nothing is drawn before they are here, or have
 * failed as often as code may.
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
