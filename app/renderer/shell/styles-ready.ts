/** The document asks for the styles in a way that holds no code up. But nothing is drawn before they are here. */
export async function stylesReady(): Promise<void> {
  const links = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')].filter(({ sheet }) => !sheet)
  await Promise.all(
    links.map(
      (link) =>
        new Promise((settle) => {
          link.addEventListener('load', settle)
          link.addEventListener('error', settle)
        }),
    ),
  )
}
