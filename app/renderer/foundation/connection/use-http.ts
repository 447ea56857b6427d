import { useClients } from './clients'
import type { HttpClient } from './http-client'

/** The dashboard's one client of the REST API. `useChange` and `useReading` hand it to what they send. */
export function useHttp(): HttpClient {
  return useClients('useHttp').http
}
