import { parseAddress } from '../format/web-address'

/** What the desktop host puts into the window. */
interface DesktopBridge {
  isDesktop?: boolean
  backendUrl?: string
  openExternal?: (address: string) => Promise<{ ok: boolean }>
}

declare global {
  interface Window {
    tavelmirDesktop?: DesktopBridge
  }
}

export function isDesktop(): boolean {
  return bridge()?.isDesktop === true
}

/** The configured backend without trailing slashes; empty in a browser, where it is the page's own origin. */
function backendBase(): string {
  return (bridge()?.backendUrl ?? '').replace(/\/+$/, '')
}

/** The full address of a path of the REST API; an absolute address stays as it is. */
export function apiAddress(path: string): URL {
  const isAbsolute = /^https?:\/\//i.test(path)
  return new URL(isAbsolute ? path : backendBase() + path, backendBase() || location.origin)
}

/** Whether an address belongs to the backend, so that it may see the session's tokens. */
export function isBackendAddress(address: string): boolean {
  return apiAddress(address).origin === apiAddress('/').origin
}

/** The gateway's socket. */
export function gatewayAddress(): string {
  const address = apiAddress('/ws')
  address.protocol = address.protocol === 'https:' ? 'wss:' : 'ws:'
  return address.href
}

/** Turns a path that the backend gave into an address that the page can load, also on the desktop. */
export function resolveApiUrl(address: string): string {
  return address.startsWith('/') ? backendBase() + address : address
}

/**
 * Opens an http or https address outside the dashboard and tells whether that worked. Anything else stays closed.
 * With a size (`width=960,height=760`) a browser opens a window of its own for it.
 */
export async function openExternalUrl(address: string, size?: string): Promise<boolean> {
  const { protocol, href } = parseAddress(address, location.href) ?? {}
  if (!href || (protocol !== 'https:' && protocol !== 'http:')) return false
  if (isDesktop()) return (await bridge()?.openExternal?.(href))?.ok === true
  window.open(href, '_blank', ['noopener,noreferrer', size].filter(Boolean).join())
  return true
}

/** Opens a page of the backend's own web site, and nothing else. Never rejects. */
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
