import { parseAddress } from '@/foundation/format/web-address'

/**
 * The address of a link or image that somebody else wrote: one with an allowed scheme, or relative to the page.
 * Anything else, such as a script, leaves nothing.
 */
export function safeAddress(address: string): string {
  const scheme = /^[^/?#:]*:/.exec(address)?.[0]
  const isSafe = scheme === undefined || ALLOWED.test(scheme)
  return isSafe && parseAddress(address, location.href) ? address : ''
}

const ALLOWED = /^(https?|ircs?|mailto|xmpp):$/i
