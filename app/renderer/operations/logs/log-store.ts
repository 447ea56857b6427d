import { create } from 'zustand'
import { useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import type { LogEntry, LogLevel } from './log-entry'

export const LOG_BUFFER_LIMIT = 500

/** A log entry with its React key. */
export type BufferedEntry = LogEntry & { number: number }

interface LogState {
  /** The newest entries, oldest first. */
  logs: BufferedEntry[]
  /** The server sends its log, as far as the client knows. */
  tailing: boolean
  /** The connection was lost while tailing, so the server has stopped. */
  isInterrupted: boolean
  /** The level of the current tail, or of the next one. */
  level: LogLevel
  /** Why the last tail didn't start. */
  error: string | undefined
  appendLog: (entry: LogEntry) => void
  clearLogs: () => void
}

const INITIAL_STATE: Pick<LogState, 'logs' | 'tailing' | 'isInterrupted' | 'level' | 'error'> = {
  logs: [],
  tailing: false,
  isInterrupted: false,
  level: 'info',
  error: undefined,
}

/** In milliseconds. Servers can log hundreds of lines per second, so new entries are rendered in batches. */
const FLUSH_INTERVAL_MS = 100

/** The log entries received so far. They are kept when the user leaves the page. */
export const useLogStore = create<LogState>()((set) => {
  let waiting: BufferedEntry[] = []
  let count = 0

  function flush() {
    const arrived = waiting
    waiting = []
    set(({ logs }) => ({ logs: newestOf([...logs, ...arrived]) }))
  }

  return {
    ...INITIAL_STATE,
    appendLog(entry) {
      if (waiting.length === 0) setTimeout(flush, FLUSH_INTERVAL_MS)
      count += 1
      waiting.push({ ...entry, number: count })
      // Timers are throttled in a hidden tab, so the next flush may be far away.
      if (waiting.length >= 2 * LOG_BUFFER_LIMIT) waiting = newestOf(waiting)
    },
    clearLogs() {
      waiting = []
      set({ logs: [] })
    },
  }
})

useAuthStore.subscribe((state, previous) => {
  if (previous.connected && !state.connected && useLogStore.getState().tailing)
    useLogStore.setState({ isInterrupted: true })
})

onSessionChange(() => {
  useLogStore.getState().clearLogs()
  useLogStore.setState(INITIAL_STATE)
})

function newestOf(entries: BufferedEntry[]): BufferedEntry[] {
  return entries.slice(-LOG_BUFFER_LIMIT)
}
