import { secureRandomHex, sha256Hex } from '../endpoints/secrets'

/** What a partner's backend signs in with. Only the hash is ever sent: the key is shown once, where it is made. */
export interface ServerKey {
  key: string
  hash: string
}

export function generateApiChatServerKey(): ServerKey {
  const key = `ak_${secureRandomHex(32)}`
  return { key, hash: sha256Hex(key) }
}

/** Signs the replies that go to the partner, who uses the text as it stands. */
export function generateApiChatSigningSecret(): string {
  return `tmsig_${secureRandomHex(32)}`
}
