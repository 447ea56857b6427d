import { type ReactNode, useEffect, useState } from 'react'
import { type AuthStore, useAuthStore } from '@/foundation/session/auth-store'
import { translator } from '@/foundation/texts/translator'
import { ClientsContext } from './clients'
import { followSession } from './follow-session'
import { GatewayClient } from './gateway-client'
import { HttpClient } from './http-client'
import { TokenRefresh } from './token-refresh'

/** Owns the two clients for the dashboard's life and keeps the connection where the session is. */
export function WsProvider({ children }: { children: ReactNode }) {
  const [clients] = useState(() => createClients(useAuthStore))
  useEffect(() => followSession(useAuthStore, clients.ws), [clients])
  return <ClientsContext value={clients}>{children}</ClientsContext>
}

function createClients(session: AuthStore) {
  const tokens = new TokenRefresh(session)
  const language = () => translator.language
  return { ws: new GatewayClient(session, tokens, language), http: new HttpClient(session, tokens, language) }
}
