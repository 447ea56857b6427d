import { createHmac, randomBytes } from 'node:crypto'

// With a fixed `SIGNING_KEY`, users stay signed in when the backend restarts.
const key = process.env.SIGNING_KEY || randomBytes(32)

/** Signs a text, which proves that it comes from this backend. */
export function signatureOf(text: string): string {
  return createHmac('sha256', key).update(text).digest('base64url')
}
