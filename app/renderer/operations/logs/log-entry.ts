/** In rising order of severity. */
export const LOG_LEVELS = ['debug', 'info', 'warn', 'error'] as const
export type LogLevel = (typeof LOG_LEVELS)[number]

/** One line of the backend's log, as it is sent. */
export interface LogEntry {
  timestamp: string | number
  /** One of `LOG_LEVELS`, as a rule. */
  level?: string
  /** The component that wrote it. */
  source?: string
  message: string
  attrs?: Record<string, unknown> | null
}

declare module '@/foundation/connection/gateway-events' {
  interface GatewayPayloads {
    log: LogEntry | undefined
  }
}

/**
 * Whether an entry is at least as severe as `lowest` and holds the text, in any case, in its message, source or values.
 * An entry of an unknown level may be anything, so no choice of level hides it.
 */
export function passesFilter(entry: LogEntry, lowest: LogLevel, text: string): boolean {
  const rank = LOG_LEVELS.indexOf(entry.level as LogLevel)
  if (rank !== -1 && rank < LOG_LEVELS.indexOf(lowest)) return false
  if (text === '') return true
  const values = Object.values(entry.attrs ?? {}).map(textOfValue)
  return [entry.message, entry.source ?? '', values.join(' ')].join(' ').toLowerCase().includes(text.toLowerCase())
}

/** An attribute's value as it is shown and searched. */
export function textOfValue(value: unknown): string {
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value)
}
