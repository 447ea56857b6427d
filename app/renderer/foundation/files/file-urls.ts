/** Returns the URL from which the backend serves a file. `path` may have any form that agents and messages use. */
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

/** Returns the URL that makes the browser save the file instead of showing it. */
export function withDownloadParam(url: string): string {
  return `${url}${url.includes('?') ? '&' : '?'}download=true`
}
