import { secureRandomHex, sha256Hex } from '../endpoints/secrets'

/**
 * The key that a partner's backend authenticates with. Only its hash is sent to the server, so the key can't be shown
 * again.
 */
export interface ServerKey {
  key: string
  hash: string
}

/** New credentials that aren't saved yet. */
export interface StagedApiChatCredentials {
  serverKey?: ServerKey
  /** Empty for none. */
  signingSecret: string
  /** The values that the user has copied. */
  copied?: string[]
}

export function generateApiChatServerKey(): ServerKey {
  const key = `ak_${secureRandomHex(32)}`
  return { key, hash: sha256Hex(key) }
}

/** Generates the secret that signs replies to the partner. The partner uses the text as it is, without decoding it. */
export function generateApiChatSigningSecret(): string {
  return SECRET_PREFIX + secureRandomHex(32)
}

const SECRET_PREFIX = 'tmsig_'

/**
 * Whether a generated key or secret hasn't been copied yet. A typed secret doesn't count, because the user already has
 * it.
 */
export function hasUncopied({ serverKey, signingSecret, copied = [] }: StagedApiChatCredentials): boolean {
  const made = [serverKey?.key, signingSecret.startsWith(SECRET_PREFIX) && signingSecret]
  return made.some((one) => one && !copied.includes(one))
}
