/** Nothing for what is no address. `URL.parse` and `URL.canParse` are newer than some of the browsers that we serve. */
export function parseAddress(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

/** Whether a text is the full address of something on the web, and nothing else that a link could start. */
export function isWebAddress(text = ''): boolean {
  return /^https?:\/\//i.test(text) && parseAddress(text) !== undefined
}
