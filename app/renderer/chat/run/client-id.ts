/** An id for a message that only this screen knows so far. Pages without HTTPS have no `randomUUID`. */
export function createClientId(): string {
  return globalThis.crypto?.randomUUID?.() ?? `msg-${Date.now()}-${Math.floor(Math.random() * 2 ** 48).toString(16)}`
}
