import type { IncomingMessage } from 'node:http'
import { isIP } from 'node:net'
import { hostname } from 'node:os'

const LOOPBACK = ['localhost', '127.0.0.1', '::1']
const EVERYWHERE = ['0.0.0.0', '::']

/**
 * Whether the `Host` header of a request is a name of this server. This prevents DNS rebinding: any site could point a
 * domain of its own to this machine, and its pages could then read all responses.
 */
export function isOwnHost({ headers }: IncomingMessage, listensOn: string): boolean {
  const name = hostnameOf(`http://${headers.host}`)
  if (EVERYWHERE.includes(listensOn))
    return LOOPBACK.includes(name) || isIP(name) !== 0 || name.replace(/\.local$/, '') === hostname().toLowerCase()
  return name === listensOn.toLowerCase() || (LOOPBACK.includes(listensOn) && LOOPBACK.includes(name))
}

/** Whether a WebSocket is opened by a page of this server, or by a program that isn't a browser. */
export function isFromOwnPage({ headers }: IncomingMessage): boolean {
  if (headers.origin === undefined) return true
  return URL.canParse(headers.origin) && new URL(headers.origin).host === headers.host
}

function hostnameOf(url: string): string {
  return URL.canParse(url) ? new URL(url).hostname.replace(/^\[|\]$/g, '') : ''
}
