/** Where the backend serves a file, from any of the forms in which agents and messages name one. */
export function toFilesApiUrl(path: string): string {
  const proxy = path.indexOf('v1/media/proxy')
  if (proxy >= 0) return `/${path.slice(proxy)}`
  const bareProxy = path.indexOf('media/proxy')
  if (bareProxy >= 0) return `/v1/${path.slice(bareProxy)}`
  if (path.includes('/v1/files/')) return path
  if (path.startsWith('/')) return `/v1/files${path}`
  const plain = path.replaceAll('\\', '/')
  return `/v1/files/${/^[a-z]:\//i.test(plain) ? plain : plain.split('/').at(-1)}`
}

/** The same file, answered as a download. */
export function withDownloadParam(address: string): string {
  return `${address}${address.includes('?') ? '&' : '?'}download=true`
}
