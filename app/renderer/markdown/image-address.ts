/**
 * The address that an image in a Markdown text is shown at, and known by in a lightbox. A path without a place of its
 * own is a file that an agent wrote.
 */
export function imageAddress(target: string): string {
  if (/^(https?:|\/v1\/files\/|\/v1\/media\/proxy\/)/i.test(target)) return target
  const [path = '', ...query] = target.split('?')
  const segments = path.replace(/^\.\//, '').split('/')
  const address = `/v1/files/${segments.map(encodeOnce).join('/')}`
  return query.length > 0 ? `${address}?${query.join('?')}` : address
}

/** The Markdown parser has already encoded some of the addresses it hands on. */
function encodeOnce(segment: string): string {
  try {
    return encodeURIComponent(decodeURIComponent(segment))
  } catch {
    return encodeURIComponent(segment)
  }
}
