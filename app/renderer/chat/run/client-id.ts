/** An id for a local message that the server doesn't know yet. Pages without HTTPS have no `randomUUID`. */
export function createClientId(): string {
  return globalThis.crypto?.randomUUID?.() ?? `msg-${Date.now()}-${Math.floor(Math.random() * 2 ** 48).toString(16)}`
}
