/** The messages between the public web-chat API, the loader on a customer's page and the chat in its iframe. */

export interface WebchatConfig {
  display_name?: string
  greeting?: string
  primary_color?: string
  settings?: WebchatSettings
}

/** Timing and limits, set by the server. */
export interface WebchatSettings {
  request_timeout_seconds: number
  /** The pause after a successful cycle. */
  poll_interval_seconds: number
  /** The pause after a failed cycle. */
  reconnect_delay_seconds: number
  /** In bytes of UTF-8. */
  message_max_bytes: number
}

export interface WebchatMessage {
  id: string
  /** "visitor", or another value for the shop's side. */
  role: string
  content: string
  /** ISO 8601, or milliseconds since the epoch. */
  created_at?: string | number
}

export type ToFrame =
  | { type: 'layout'; data: { mobile: boolean; open: true } }
  /** `lang` is `data-lang` of the script tag. */
  | { type: 'config'; data: WebchatConfig & { lang?: string } }
  | { type: 'status'; data: 'ready' | 'error' }
  /** Always all messages of the conversation. */
  | { type: 'messages'; data: WebchatMessage[] }

export type FromFrame = { type: 'ready' | 'retry' | 'close' } | { type: 'send'; content: string }

export function byteLength(text: string): number {
  return new TextEncoder().encode(text).length
}
