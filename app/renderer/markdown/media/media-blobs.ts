import { isBackendAddress, resolveApiUrl } from '@/foundation/connection/addresses'
import { parseAddress } from '@/foundation/format/web-address'
import { onSessionChange } from '@/foundation/session/on-session-change'

/**
 * Local copies of media files. Signed addresses end soon and differ at each answer of the server, so a file is
 * downloaded once, known by its address without the signature, and shown from the copy.
 */
export const MEDIA_BLOB_TTL_MS = 300_000

interface Copy {
  url: string
  expires: number
}

const copies = new Map<string, Copy>()
const downloads = new Map<string, Promise<string>>()
/** Ends the downloads when the session is left. */
let leaving = new AbortController()
/** How many elements show an object URL. One that has expired lives on until the last of them is gone. */
const users = new Map<string, number>()

/** The address to show a file from: its local copy, else the plain address; empty when it can't be served at all. */
export async function fetchMediaBlobUrl(address: string): Promise<string> {
  if (isUnsigned(address)) return ''
  forgetExpired()
  const resolved = resolveApiUrl(address)
  // Other hosts don't sign their addresses, and mostly refuse to be read by a script.
  if (!parseAddress(resolved, location.href) || !isBackendAddress(resolved)) return resolved
  const key = mediaBlobCacheKey(resolved)
  const copy = copies.get(key)
  if (copy) return copy.url
  const download = downloads.get(key) ?? copyMedia(key, resolved).finally(() => downloads.delete(key))
  downloads.set(key, download)
  return download
}

async function copyMedia(key: string, address: string): Promise<string> {
  try {
    const response = await fetch(address, { signal: leaving.signal })
    if (!response.ok) return address
    const url = URL.createObjectURL(await response.blob())
    copies.set(key, { url, expires: performance.now() + MEDIA_BLOB_TTL_MS })
    return url
  } catch {
    return address
  }
}

/** Keeps an object URL alive while something shows it. Returns the function that lets it go. */
export function holdMediaUrl(url: string): () => void {
  users.set(url, (users.get(url) ?? 0) + 1)
  return () => {
    const left = (users.get(url) ?? 1) - 1
    if (left > 0) {
      users.set(url, left)
      return
    }
    users.delete(url)
    if (![...copies.values()].some((copy) => copy.url === url)) revoke(url)
  }
}

/** A proxied address serves nothing without its signature. */
export function isUnsigned(address: string): boolean {
  return address.startsWith('/v1/media/proxy/') && !address.includes('ft=')
}

export function mediaBlobCacheKey(address: string): string {
  return address
    .replace(/([?&])ft=[^&\s)"'<>]*/g, '$1')
    .replace(/([?&])&+/g, '$1')
    .replace(/[?&]$/, '')
}

function forgetExpired(now = performance.now()) {
  for (const [key, copy] of copies) if (copy.expires <= now) forget(key, copy)
}

function forget(key: string, { url }: Copy) {
  copies.delete(key)
  if (!users.has(url)) revoke(url)
}

function revoke(url: string) {
  if (url.startsWith('blob:')) URL.revokeObjectURL(url)
}

onSessionChange(() => {
  leaving.abort()
  leaving = new AbortController()
  downloads.clear()
  for (const [key, copy] of copies) forget(key, copy)
})
