import { useClients } from './clients'
import type { GatewayClient } from './gateway-client'

/** The dashboard's one connection to the gateway. `useChange` and `useReading` hand it to what they send. */
export function useWs(): GatewayClient {
  return useClients('useWs').ws
}
