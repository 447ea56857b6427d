import { useEffect, useEffectEvent } from 'react'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useAuthStore } from '@/foundation/session/auth-store'
import type { LogLevel } from './log-entry'
import { useLogStore } from './log-store'

/** The backend's log while it is written, and the way to start and stop that. The tail outlives the screen. */
export function useLogs() {
  const ws = useWs()
  const { logs, tailing, level, error, appendLog, clearLogs } = useLogStore()
  useWsEvent('log', (entry) => entry && appendLog(entry))

  const connected = useAuthStore((state) => state.connected)
  const resume = useEffectEvent(async () => {
    const { tailing, isCut, level } = useLogStore.getState()
    if (!tailing || !isCut || !ws.isConnected) return
    useLogStore.setState({ isCut: false })
    try {
      await ws.call('logs.tail', { action: 'start', level })
    } catch (failure) {
      console.error('[useLogs] reconnect tail failed:', failure)
      // A connection that was lost once more leaves it to the next one.
      if (!useLogStore.getState().isCut) useLogStore.setState({ tailing: false })
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a tail ends with its connection
  useEffect(() => void resume(), [connected])

  async function startTail(wanted: LogLevel = level) {
    if (ws.isAway) return
    useLogStore.setState({ error: undefined })
    try {
      await ws.call('logs.tail', { action: 'start', level: wanted })
      useLogStore.setState({ tailing: true, isCut: false, level: wanted })
    } catch {
      useLogStore.setState({ error: 'logs.tail is not available on this backend.' })
    }
  }

  async function stopTail() {
    if (ws.isAway) return
    // One that was cut has ended by itself.
    if (!useLogStore.getState().isCut) await ws.call('logs.tail', { action: 'stop' }).catch(() => {})
    useLogStore.setState({ tailing: false })
  }

  return { logs, tailing, level, error, startTail, stopTail, clearLogs }
}
