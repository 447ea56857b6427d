import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** Unguessable text of two lower-case hexadecimal digits a byte. */
export function secureRandomHex(bytes: number): string {
  return bytesToHex(crypto.getRandomValues(new Uint8Array(bytes)))
}

/** The token by which a platform's console and the backend know each other. */
export function generateRandomToken(): string {
  return secureRandomHex(16)
}

/** The browser has its own only on https pages. */
export function sha256Hex(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)))
}

/** A secret as it may be shown and copied; empty for none and for the asterisks that stand for a stored one. */
export function unmaskedSecretOrEmpty(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  return /^\**$/.test(text) ? '' : text
}
