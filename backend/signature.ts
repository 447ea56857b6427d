import { createHmac, randomBytes } from 'node:crypto'

// Whoever starts this process again and again hands over a key of its own, and people stay signed in.
const key = process.env.SIGNING_KEY || randomBytes(32)

/** Proves that a text came from this backend. */
export function signatureOf(text: string): string {
  return createHmac('sha256', key).update(text).digest('base64url')
}
