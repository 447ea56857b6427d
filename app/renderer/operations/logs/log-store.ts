import { create } from 'zustand'
import { useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import type { LogEntry, LogLevel } from './log-entry'

export const LOG_BUFFER_LIMIT = 500

/** An entry with its number, by which its line on screen is known. */
export type BufferedEntry = LogEntry & { number: number }

interface LogState {
  /** The newest entries, the oldest of them first. */
  logs: BufferedEntry[]
  /** The backend sends its log, as far as anybody knows. */
  tailing: boolean
  /** The tail's connection was lost, and the tail with it. */
  isCut: boolean
  /** Of the running tail, or of the next one. */
  level: LogLevel
  /** Why the last tail didn't start. */
  error: string | undefined
  appendLog: (entry: LogEntry) => void
  clearLogs: () => void
}

const START: Pick<LogState, 'logs' | 'tailing' | 'isCut' | 'level' | 'error'> = {
  logs: [],
  tailing: false,
  isCut: false,
  level: 'info',
  error: undefined,
}

/** Backends write hundreds of lines a second: they reach the screen together, ten times a second. */
const PAUSE = 100

/** The backend's log as far as it was seen, which outlives the screen. */
export const useLogStore = create<LogState>()((set) => {
  let waiting: BufferedEntry[] = []
  let count = 0

  function flush() {
    const arrived = waiting
    waiting = []
    set(({ logs }) => ({ logs: newestOf([...logs, ...arrived]) }))
  }

  return {
    ...START,
    appendLog(entry) {
      if (waiting.length === 0) setTimeout(flush, PAUSE)
      count += 1
      waiting.push({ ...entry, number: count })
      // A hidden tab hardly runs its timers.
      if (waiting.length >= 2 * LOG_BUFFER_LIMIT) waiting = newestOf(waiting)
    },
    clearLogs() {
      waiting = []
      set({ logs: [] })
    },
  }
})

useAuthStore.subscribe((now, before) => {
  if (before.connected && !now.connected && useLogStore.getState().tailing) useLogStore.setState({ isCut: true })
})

onSessionChange(() => {
  useLogStore.getState().clearLogs()
  useLogStore.setState(START)
})

function newestOf(entries: BufferedEntry[]): BufferedEntry[] {
  return entries.slice(-LOG_BUFFER_LIMIT)
}
