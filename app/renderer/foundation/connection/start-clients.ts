import { useAuthStore } from '@/foundation/session/auth-store'
import { translator } from '@/foundation/texts/translator'
import type { Clients } from './clients'
import { connectWithSession } from './connect-with-session'
import { GatewayClient } from './gateway-client'
import { HttpClient } from './http-client'
import { TokenRefresh } from './token-refresh'

/**
 * Creates the dashboard's clients. This happens before the first render, so that the connection is opened while the
 * rest of the code is still loading.
 */
export function startClients(): Clients {
  const tokens = new TokenRefresh(useAuthStore)
  const language = () => translator.language
  const ws = new GatewayClient(useAuthStore, tokens, language)
  connectWithSession(useAuthStore, ws)
  return { ws, http: new HttpClient(useAuthStore, tokens, language) }
}
