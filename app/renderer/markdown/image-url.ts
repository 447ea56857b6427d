/** The URL of an image in a Markdown text, which also identifies it in a lightbox. Relative paths are agents' files. */
export function imageUrl(target: string): string {
  if (/^(https?:|\/v1\/files\/|\/v1\/media\/proxy\/)/i.test(target)) return target
  const [path = '', ...query] = target.split('?')
  const segments = path.replace(/^\.\//, '').split('/')
  const url = `/v1/files/${segments.map(encodeOnce).join('/')}`
  return query.length > 0 ? `${url}?${query.join('?')}` : url
}

/** The Markdown parser returns some URLs already encoded. */
function encodeOnce(segment: string): string {
  try {
    return encodeURIComponent(decodeURIComponent(segment))
  } catch {
    return encodeURIComponent(segment)
  }
}
