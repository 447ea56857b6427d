/**
 * Returns undefined for an invalid URL. `URL.parse` and `URL.canParse` are missing in some of the browsers that we
 * support.
 */
export function parseUrl(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base)
  } catch {
    return undefined
  }
}

/** Whether a text is an absolute HTTP(S) URL. Check it before you render a link: a `javascript:` URL would run code. */
export function isHttpUrl(text = ''): boolean {
  return /^https?:\/\//i.test(text) && parseUrl(text) !== undefined
}
