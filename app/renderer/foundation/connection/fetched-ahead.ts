/** Lets a link to a file that the document asks for ahead tell what has become of it. */
export function watchFetching(link: HTMLLinkElement) {
  link.dataset.fetching = ''
  link.onload = () => link.removeAttribute('data-fetching')
  link.onerror = () => link.remove()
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
