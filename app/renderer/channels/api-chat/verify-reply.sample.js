import { createHmac, timingSafeEqual } from 'node:crypto'

/**
 * Gives the event of a genuine reply webhook, else null.
 * @param {{
 *   rawBody: Uint8Array // as it came, before any parsing
 *   timestamp: string
 *   signature: string
 *   eventId: string
 *   secret: string
 *   maxClockSkewSeconds: number
 *   nowSeconds: number
 * }} reply
 */
export function verifyReply({ rawBody, timestamp, signature, eventId, secret, maxClockSkewSeconds, nowSeconds }) {
  if (!(rawBody instanceof Uint8Array) || typeof secret !== 'string' || !secret) return null
  if (!Number.isInteger(maxClockSkewSeconds) || maxClockSkewSeconds < 0 || !Number.isInteger(nowSeconds)) return null

  const sentAt = /^\d+$/.test(timestamp) ? Number(timestamp) : Number.NaN
  if (!Number.isSafeInteger(sentAt) || Math.abs(nowSeconds - sentAt) > maxClockSkewSeconds) return null

  const [, hex] = /^sha256=([0-9a-f]{64})$/.exec(signature) ?? []
  if (!hex) return null
  const expected = createHmac('sha256', secret).update(`${timestamp}.`).update(rawBody).digest()
  const given = Buffer.from(hex, 'hex')
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return null

  try {
    const event = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(rawBody))
    const isReply = event.type === 'message.created' && typeof event.id === 'string' && event.id === eventId
    const isComplete = typeof event.external_conversation_id === 'string' && typeof event.content === 'string'
    return isReply && isComplete ? event : null
  } catch {
    return null
  }
}
