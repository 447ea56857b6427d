import type { IncomingMessage } from 'node:http'
import { isIP } from 'node:net'
import { hostname } from 'node:os'

const LOOPBACK = ['localhost', '127.0.0.1', '::1']
const EVERYWHERE = ['0.0.0.0', '::']

/**
 * Whether a request calls this server by a name that it listens on. Any web site can point a name of its own at this
 * machine, and would then read everything here like a page of ours.
 */
export function isOwnAddress({ headers }: IncomingMessage, listensOn: string): boolean {
  const name = nameIn(`http://${headers.host}`)
  if (EVERYWHERE.includes(listensOn))
    return LOOPBACK.includes(name) || isIP(name) !== 0 || name.replace(/\.local$/, '') === hostname().toLowerCase()
  return name === listensOn.toLowerCase() || (LOOPBACK.includes(listensOn) && LOOPBACK.includes(name))
}

/** Whether a socket is opened by a page from here, or by a program that is no browser. */
export function isFromOwnPage({ headers }: IncomingMessage): boolean {
  if (headers.origin === undefined) return true
  return URL.canParse(headers.origin) && new URL(headers.origin).host === headers.host
}

function nameIn(address: string): string {
  return URL.canParse(address) ? new URL(address).hostname.replace(/^\[|\]$/g, '') : ''
}
