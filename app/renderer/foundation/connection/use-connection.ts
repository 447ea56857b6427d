import { useSyncExternalStore } from 'react'
import { useWs } from './use-ws'

/** How the connection to the gateway stands, and the way to try again after it was given up (`unreachable`). */
export function useConnection() {
  const ws = useWs()
  const status = useSyncExternalStore(ws.subscribe, () => ws.status)
  return { status, retry: ws.retry }
}
