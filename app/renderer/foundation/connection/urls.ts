import { parseUrl } from '../format/parse-url'

/** The API that the desktop app adds to `window`. */
interface DesktopBridge {
  isDesktop?: boolean
  backendUrl?: string
  openExternal?: (url: string) => Promise<{ ok: boolean }>
}

declare global {
  interface Window {
    tavelmirDesktop?: DesktopBridge
  }
}

export function isDesktop(): boolean {
  return bridge()?.isDesktop === true
}

/** The backend's URL without trailing slashes. Empty in a browser, where the page comes from the backend itself. */
function backendBase(): string {
  return (bridge()?.backendUrl ?? '').replace(/\/+$/, '')
}

/** Returns the full URL for a path of the REST API. An absolute URL is returned as it is. */
export function apiUrl(path: string): URL {
  const isAbsolute = /^https?:\/\//i.test(path)
  return new URL(isAbsolute ? path : backendBase() + path, backendBase() || location.origin)
}

/** Whether a URL belongs to the backend. Only requests to the backend may contain the session's tokens. */
export function isBackendUrl(url: string): boolean {
  return apiUrl(url).origin === apiUrl('/').origin
}

/** The WebSocket URL of the gateway. */
export function gatewayUrl(): string {
  const url = apiUrl('/ws')
  url.protocol = url.protocol === 'https:' ? 'wss:' : 'ws:'
  return url.href
}

/**
 * Converts a path from the backend, such as that of an image, to a URL that the page can load, also in the desktop app.
 */
export function resolveApiUrl(url: string): string {
  return url.startsWith('/') ? backendBase() + url : url
}

/**
 * Opens an http or https URL outside of the dashboard, and returns whether it was opened. Other protocols are rejected.
 * With a `size`, such as `width=960,height=760`, browsers use a separate window.
 */
export async function openExternalUrl(url: string, size?: string): Promise<boolean> {
  const { protocol, href } = parseUrl(url, location.href) ?? {}
  if (!href || (protocol !== 'https:' && protocol !== 'http:')) return false
  if (isDesktop()) return (await bridge()?.openExternal?.(href))?.ok === true
  window.open(href, '_blank', ['noopener,noreferrer', size].filter(Boolean).join())
  return true
}

/**
 * Opens a page of the backend's own website from the desktop app. Returns false, and opens nothing, if the path leads
 * to another site. Never rejects.
 */
export async function openBackendWebPath(path: string): Promise<boolean> {
  try {
    const backend = new URL(backendBase())
    const isSafe = backend.protocol === 'https:' && !backend.username && !backend.password
    if (!isSafe || !/^\/(?!\/)/.test(path)) return false
    const page = new URL(path, backend.origin)
    return page.origin === backend.origin && (await openExternalUrl(page.href))
  } catch {
    return false
  }
}

function bridge(): DesktopBridge | undefined {
  return globalThis.window?.tavelmirDesktop
}
