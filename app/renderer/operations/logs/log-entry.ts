/** In ascending order of severity. */
export const LOG_LEVELS = ['debug', 'info', 'warn', 'error'] as const
export type LogLevel = (typeof LOG_LEVELS)[number]

/** A line of the server's log. */
export interface LogEntry {
  timestamp: string | number
  /** Usually one of `LOG_LEVELS`. */
  level?: string
  /** The component that logged it. */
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
 * Whether an entry is at least as severe as `lowest` and contains the text in its message, source or attribute values,
 * ignoring case. An entry of an unknown level could be severe, so its level never hides it.
 */
export function passesFilter(entry: LogEntry, lowest: LogLevel, text: string): boolean {
  const rank = LOG_LEVELS.indexOf(entry.level as LogLevel)
  if (rank !== -1 && rank < LOG_LEVELS.indexOf(lowest)) return false
  if (text === '') return true
  const values = Object.values(entry.attrs ?? {}).map(textOfValue)
  return [entry.message, entry.source ?? '', values.join(' ')].join(' ').toLowerCase().includes(text.toLowerCase())
}

/** Formats the value of an attribute for display and search. */
export function textOfValue(value: unknown): string {
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value)
}
