import { isBackendUrl, resolveApiUrl } from '@/foundation/connection/urls'
import { parseUrl } from '@/foundation/format/parse-url'
import { onSessionChange } from '@/foundation/session/on-session-change'

/**
 * Caches media files as object URLs. Signed URLs expire soon and differ in each response, so a file is downloaded once,
 * identified by its URL without the signature, and then shown from the cache.
 */
export const MEDIA_BLOB_TTL_MS = 300_000

interface CachedFile {
  url: string
  expires: number
}

const cachedFiles = new Map<string, CachedFile>()
const downloads = new Map<string, Promise<string>>()
/** Aborts the downloads when the session ends. */
let sessionEnd = new AbortController()
/** The number of elements that use each object URL. An expired one is only revoked when no element uses it any more. */
const users = new Map<string, number>()

/**
 * Returns the URL for showing a file: an object URL or, if it can't be cached, the resolved URL. Returns an empty
 * string if the signature is missing.
 */
export async function fetchMediaBlobUrl(mediaUrl: string): Promise<string> {
  if (isUnsigned(mediaUrl)) return ''
  evictExpired()
  const resolved = resolveApiUrl(mediaUrl)
  // Other hosts don't sign their URLs, and most of them don't allow `fetch` (CORS).
  if (!parseUrl(resolved, location.href) || !isBackendUrl(resolved)) return resolved
  const key = mediaBlobCacheKey(resolved)
  const cached = cachedFiles.get(key)
  if (cached) return cached.url
  const download = downloads.get(key) ?? cacheMedia(key, resolved).finally(() => downloads.delete(key))
  downloads.set(key, download)
  return download
}

async function cacheMedia(key: string, mediaUrl: string): Promise<string> {
  try {
    const response = await fetch(mediaUrl, { signal: sessionEnd.signal })
    if (!response.ok) return mediaUrl
    const url = URL.createObjectURL(await response.blob())
    cachedFiles.set(key, { url, expires: performance.now() + MEDIA_BLOB_TTL_MS })
    return url
  } catch {
    return mediaUrl
  }
}

/** Keeps an object URL valid while an element uses it. Returns the function that releases it. */
export function retainMediaUrl(url: string): () => void {
  users.set(url, (users.get(url) ?? 0) + 1)
  return () => {
    const left = (users.get(url) ?? 1) - 1
    if (left > 0) {
      users.set(url, left)
      return
    }
    users.delete(url)
    if (![...cachedFiles.values()].some((cached) => cached.url === url)) revoke(url)
  }
}

/** Whether the signature is missing, without which the media proxy serves nothing. */
export function isUnsigned(mediaUrl: string): boolean {
  return mediaUrl.startsWith('/v1/media/proxy/') && !mediaUrl.includes('ft=')
}

export function mediaBlobCacheKey(mediaUrl: string): string {
  return mediaUrl
    .replace(/([?&])ft=[^&\s)"'<>]*/g, '$1')
    .replace(/([?&])&+/g, '$1')
    .replace(/[?&]$/, '')
}

function evictExpired(now = performance.now()) {
  for (const [key, cached] of cachedFiles) if (cached.expires <= now) evict(key, cached)
}

function evict(key: string, { url }: CachedFile) {
  cachedFiles.delete(key)
  if (!users.has(url)) revoke(url)
}

function revoke(url: string) {
  if (url.startsWith('blob:')) URL.revokeObjectURL(url)
}

onSessionChange(() => {
  sessionEnd.abort()
  sessionEnd = new AbortController()
  downloads.clear()
  for (const [key, cached] of cachedFiles) evict(key, cached)
})
