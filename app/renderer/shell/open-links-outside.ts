import { isDesktop, openExternalUrl } from '@/foundation/connection/urls'

/** Opens links with `target="_blank"` in the system's browser, because the desktop app can't open a second window. */
export function openLinksOutside() {
  if (!isDesktop()) return
  document.addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[target="_blank"]')
    if (!link || event.defaultPrevented || !/^https?:$/.test(link.protocol)) return
    event.preventDefault()
    void openExternalUrl(link.href)
  })
}
