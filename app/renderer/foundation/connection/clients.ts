import { createContext, use } from 'react'
import type { GatewayClient } from './gateway-client'
import type { HttpClient } from './http-client'

/** The REST client and the gateway client. The dashboard has one of each. */
export interface Clients {
  http: HttpClient
  ws: GatewayClient
}

export const ClientsContext = createContext<Clients | null>(null)

/**
 * Returns both clients, for hooks that pass them to callbacks. `hookName` is used in the error if there is no provider.
 */
export function useClients(hookName: string): Clients {
  const clients = use(ClientsContext)
  if (!clients) throw new Error(`${hookName} must be used within <ClientsContext>`)
  return clients
}
