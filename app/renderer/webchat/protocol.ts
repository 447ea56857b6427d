/** What the public web-chat API, the loader on a customer's page and the chat in its frame tell each other. */

export interface WebchatConfig {
  display_name?: string
  greeting?: string
  primary_color?: string
  settings?: WebchatSettings
}

/** The server's tuning. */
export interface WebchatSettings {
  request_timeout_seconds: number
  /** From the end of a successful cycle to the next. */
  poll_interval_seconds: number
  /** From the end of a failed cycle to the next. */
  reconnect_delay_seconds: number
  /** Counted in bytes of UTF-8. */
  message_max_bytes: number
}

export interface WebchatMessage {
  id: string
  /** `visitor`; anything else is the shop's side. */
  role: string
  content: string
  /** ISO 8601, or milliseconds since the epoch. */
  created_at?: string | number
}

export type ToFrame =
  | { type: 'layout'; data: { mobile: boolean; open: true } }
  /** `lang` is the snippet's `data-lang`. */
  | { type: 'config'; data: WebchatConfig & { lang?: string } }
  | { type: 'status'; data: 'ready' | 'error' }
  /** All messages of the conversation, every time. */
  | { type: 'messages'; data: WebchatMessage[] }

export type FromFrame = { type: 'ready' | 'retry' | 'close' } | { type: 'send'; content: string }

export function byteLength(text: string): number {
  return new TextEncoder().encode(text).length
}
