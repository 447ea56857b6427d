/** Lets a link to a file that the document asks for ahead tell what has become of it. */
export function watchFetching(link: HTMLLinkElement) {
  link.dataset.fetching = ''
  link.onload = () => link.removeAttribute('data-fetching')
  link.onerror = () => {
    // The styles stay to be asked for again: nothing else knows their name.
    if (link.rel === 'stylesheet') link.dataset.fetching = 'failed'
    else link.remove()
  }
}

/** Whether the document has asked for a file, and it came. */
export async function isFetchedAhead({ pathname }: URL): Promise<boolean> {
  const link = document.querySelector<HTMLLinkElement>(`link[href="${pathname}"]`)
  if (link?.dataset.fetching !== undefined)
    await new Promise((settle) => {
      link.addEventListener('load', settle)
      link.addEventListener('error', settle)
    })
  return link?.isConnected === true
}
