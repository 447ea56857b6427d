import { useClients } from './clients'
import type { HttpClient } from './http-client'

/**
 * The client of the REST API, for a `queryFn`. `useAppMutation` and `useLazyQuery` already pass it to their functions.
 */
export function useHttp(): HttpClient {
  return useClients('useHttp').http
}
