import { useEffect, useEffectEvent } from 'react'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useAuthStore } from '@/foundation/session/auth-store'
import type { LogLevel } from './log-entry'
import { useLogStore } from './log-store'

/** The server's live log, with functions to start and stop it. The tail continues when the user leaves the page. */
export function useLogs() {
  const ws = useWs()
  const { logs, tailing, level, error, appendLog, clearLogs } = useLogStore()
  useWsEvent('log', (entry) => entry && appendLog(entry))

  const connected = useAuthStore((state) => state.connected)
  const resume = useEffectEvent(async () => {
    const { tailing, isInterrupted, level } = useLogStore.getState()
    if (!tailing || !isInterrupted || !ws.isConnected) return
    useLogStore.setState({ isInterrupted: false })
    try {
      await ws.call('logs.tail', { action: 'start', level })
    } catch (failure) {
      console.error('[useLogs] reconnect tail failed:', failure)
      // If the connection was lost again, the next reconnect retries.
      if (!useLogStore.getState().isInterrupted) useLogStore.setState({ tailing: false })
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the connection ends a tail, so each new one has to resume it
  useEffect(() => void resume(), [connected])

  async function startTail(wanted: LogLevel = level) {
    if (ws.isOffline) return
    useLogStore.setState({ error: undefined })
    try {
      await ws.call('logs.tail', { action: 'start', level: wanted })
      useLogStore.setState({ tailing: true, isInterrupted: false, level: wanted })
    } catch {
      useLogStore.setState({ error: 'logs.tail is not available on this backend.' })
    }
  }

  async function stopTail() {
    if (ws.isOffline) return
    // The server has already stopped an interrupted tail.
    if (!useLogStore.getState().isInterrupted) await ws.call('logs.tail', { action: 'stop' }).catch(() => {})
    useLogStore.setState({ tailing: false })
  }

  return { logs, tailing, level, error, startTail, stopTail, clearLogs }
}
