import { useSyncExternalStore } from 'react'
import { useWs } from './use-ws'

/**
 * The status of the gateway connection, the error of the last rejected handshake, and `retry`, which reconnects
 * immediately.
 */
export function useConnection() {
  const ws = useWs()
  const status = useSyncExternalStore(ws.subscribe, () => ws.status)
  const rejection = useSyncExternalStore(ws.subscribe, () => ws.rejection)
  return { status, rejection, retry: ws.retry }
}
