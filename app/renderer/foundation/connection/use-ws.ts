import { useClients } from './clients'
import type { GatewayClient } from './gateway-client'

/**
 * The connection to the gateway, for a `queryFn`. `useAppMutation` and `useLazyQuery` already pass it to their
 * functions.
 */
export function useWs(): GatewayClient {
  return useClients('useWs').ws
}
