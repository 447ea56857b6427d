import { useSyncExternalStore } from 'react'
import { useWs } from './use-ws'

/**
 * How the connection to the gateway stands, why the server refused the latest one, and the way to try again without
 * waiting for the next planned try.
 */
export function useConnection() {
  const ws = useWs()
  const status = useSyncExternalStore(ws.subscribe, () => ws.status)
  const refusal = useSyncExternalStore(ws.subscribe, () => ws.refusal)
  return { status, refusal, retry: ws.retry }
}
