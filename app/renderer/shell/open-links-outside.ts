import { isDesktop, openExternalUrl } from '@/foundation/connection/addresses'

/** The desktop window opens no second one, so links that ask for it go to the system's browser. */
export function openLinksOutside() {
  if (!isDesktop()) return
  document.addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[target="_blank"]')
    if (!link || event.defaultPrevented || !/^https?:$/.test(link.protocol)) return
    event.preventDefault()
    void openExternalUrl(link.href)
  })
}
