import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** A random text with two lower-case hexadecimal digits per byte. */
export function secureRandomHex(bytes: number): string {
  return bytesToHex(crypto.getRandomValues(new Uint8Array(bytes)))
}

/** A token with which a platform's console and the backend identify each other. */
export function generateRandomToken(): string {
  return secureRandomHex(16)
}

/** Uses a library, because browsers only offer SHA-256 on https pages. */
export function sha256Hex(text: string): string {
  return bytesToHex(sha256(utf8ToBytes(text)))
}

/** A secret that can be shown and copied. Empty if there is none, or only its mask of asterisks. */
export function unmaskedSecretOrEmpty(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  return /^\**$/.test(text) ? '' : text
}
