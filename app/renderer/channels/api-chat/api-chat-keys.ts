import { secureRandomHex, sha256Hex } from '../endpoints/secrets'

/** What a partner's backend signs in with. Only the hash is ever sent: the key is shown once, where it is made. */
export interface ServerKey {
  key: string
  hash: string
}

/** New credentials that wait to be saved. */
export interface StagedApiChatCredentials {
  serverKey?: ServerKey
  /** Empty for none. */
  signingSecret: string
  /** What was copied of all that. */
  copied?: string[]
}

export function generateApiChatServerKey(): ServerKey {
  const key = `ak_${secureRandomHex(32)}`
  return { key, hash: sha256Hex(key) }
}

/** Signs the replies that go to the partner, who uses the text as it stands. */
export function generateApiChatSigningSecret(): string {
  return SECRET_PREFIX + secureRandomHex(32)
}

const SECRET_PREFIX = 'tmsig_'

/** Whether something that was made here is nowhere else yet. A secret that was typed is known to somebody. */
export function hasUncopied({ serverKey, signingSecret, copied = [] }: StagedApiChatCredentials): boolean {
  const made = [serverKey?.key, signingSecret.startsWith(SECRET_PREFIX) && signingSecret]
  return made.some((one) => one && !copied.includes(one))
}
