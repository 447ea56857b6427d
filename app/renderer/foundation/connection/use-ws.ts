import { createContext, use } from 'react'
import type { GatewayClient } from './gateway-client'
import type { HttpClient } from './http-client'

export const ClientsContext = createContext<{ ws: GatewayClient; http: HttpClient } | null>(null)

/** The dashboard's one connection to the gateway. */
export function useWs(): GatewayClient {
  const clients = use(ClientsContext)
  if (!clients) throw new Error('useWs must be used within <WsProvider>')
  return clients.ws
}

/** The dashboard's one client of the REST API. */
export function useHttp(): HttpClient {
  const clients = use(ClientsContext)
  if (!clients) throw new Error('useHttp must be used within <WsProvider>')
  return clients.http
}
