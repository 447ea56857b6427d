/** Tracks in `data-fetching` whether the file of a preload link is still loading. `isPreloaded` reads it. */
export function trackPreload(link: HTMLLinkElement) {
  link.dataset.fetching = ''
  link.onload = () => link.removeAttribute('data-fetching')
  link.onerror = () => {
    // A failed stylesheet stays in the document, because its URL is needed for the retry (`styles-ready.ts`).
    if (link.rel === 'stylesheet') link.dataset.fetching = 'failed'
    else link.remove()
  }
}

/** Whether the document has preloaded a file successfully. If the file is still loading, it waits for the result. */
export async function isPreloaded({ pathname }: URL): Promise<boolean> {
  const link = document.querySelector<HTMLLinkElement>(`link[href="${pathname}"]`)
  if (link?.dataset.fetching !== undefined)
    await new Promise((settle) => {
      link.addEventListener('load', settle)
      link.addEventListener('error', settle)
    })
  return link?.isConnected === true
}
