import { createContext, use } from 'react'
import type { GatewayClient } from './gateway-client'
import type { HttpClient } from './http-client'

/** The dashboard's one client of the REST API, and its one connection to the gateway. */
export interface Clients {
  http: HttpClient
  ws: GatewayClient
}

export const ClientsContext = createContext<Clients | null>(null)

/** For hooks that hand them on; `asker` is named where there are none. */
export function useClients(asker: string): Clients {
  const clients = use(ClientsContext)
  if (!clients) throw new Error(`${asker} must be used within <ClientsContext>`)
  return clients
}
