import { parseUrl } from '@/foundation/format/parse-url'

/**
 * Returns the normalized URL if the platform can call it from outside: https on port 443, a public host, no credentials
 * and no fragment. Otherwise undefined.
 */
export function normalizePublicHttpsUrl(value: unknown): string | undefined {
  const text = typeof value === 'string' ? value.trim() : ''
  // The text is checked, too, because parsing drops an empty fragment or user name.
  const url = parseUrl(text)
  if (!url || text.includes('#') || /^https:\/\/[^/?#]*@/i.test(text)) return undefined
  const { protocol, hostname, username, password, port, href } = url
  const isPlain = protocol === 'https:' && !username && !password && !port
  return isPlain && isPublicHost(hostname) ? href : undefined
}

function isPublicHost(host: string): boolean {
  // The URL parser has already converted names to lower case and addresses to one notation.
  if (host === 'localhost' || host.endsWith('.localhost')) return false
  return isPublicIpv4Literal(host) !== false && !isNonPublicIpv6Literal(host)
}

/** Undefined if the host isn't an IPv4 address. */
export function isPublicIpv4Literal(host: string): boolean | undefined {
  const parts = host.split('.')
  if (parts.length !== 4 || !parts.every((part) => /^(0|[1-9]\d{0,2})$/.test(part) && Number(part) <= 255))
    return undefined
  const address = numberOf(parts.map(Number))
  return !RESERVED_IPV4.some(([start, bits]) => {
    const size = 2 ** (32 - bits)
    return Math.floor(address / size) === Math.floor(numberOf(start.split('.').map(Number)) / size)
  })
}

function numberOf(bytes: number[]): number {
  return bytes.reduce((sum, byte) => sum * 256 + byte, 0)
}

/** Private, local, shared, documentation, test and multicast ranges. */
const RESERVED_IPV4: [start: string, bits: number][] = [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.0.2.0', 24],
  ['192.88.99.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['198.51.100.0', 24],
  ['203.0.113.0', 24],
  ['224.0.0.0', 3],
]

/** Expects a host from the URL parser, which shortens IPv6 addresses and puts them in brackets. */
function isNonPublicIpv6Literal(host: string): boolean {
  const address = /^\[(.*)\]$/.exec(host)?.[1]?.toLowerCase()
  if (address === undefined) return false
  const mapped = /^::ffff:([\da-f]{1,4}):([\da-f]{1,4})$/.exec(address)
  if (mapped) {
    const bytes = mapped
      .slice(1)
      .flatMap((group) => [Number.parseInt(group, 16) >> 8, Number.parseInt(group, 16) & 255])
    return isPublicIpv4Literal(bytes.join('.')) === false
  }
  // Unspecified, loopback, unique local, link and site local, multicast, documentation, 6to4, NAT64, discard.
  return /^(::1?$|f[cd][\da-f]{2}:|fe[89a-f][\da-f]:|ff[\da-f]{2}:|2001:db8:|2002:|64:ff9b:|100::)/.test(address)
}
