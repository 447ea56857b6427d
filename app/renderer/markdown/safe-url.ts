import { parseUrl } from '@/foundation/format/parse-url'

/**
 * Returns the URL of a link or image from an untrusted text if its scheme is allowed or if it is relative. Otherwise,
 * for example for `javascript:`, returns an empty string.
 */
export function safeUrl(url: string): string {
  const scheme = /^[^/?#:]*:/.exec(url)?.[0]
  const isSafe = scheme === undefined || ALLOWED.test(scheme)
  return isSafe && parseUrl(url, location.href) ? url : ''
}

const ALLOWED = /^(https?|ircs?|mailto|xmpp):$/i
