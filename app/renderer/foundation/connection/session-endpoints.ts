import type { Credentials } from '@/foundation/session/auth-store'
import { readJson, throwLostResponse } from './http-response'
import { apiUrl } from './urls'

export type TokenPair = Pick<Credentials, 'token' | 'refreshToken'>

/** Requests the credentials of a user. To sign in, pass them to `useAuthStore.getState().signIn(…)`. */
export async function login(email: string, password: string): Promise<Credentials> {
  const response = await readJson<TokenResponse & { user: { id: string; is_platform_admin?: boolean } }>(
    await post('login', { email, password }),
  )
  return {
    ...tokensOf(response),
    userId: response.user.id,
    senderID: '',
    isPlatformAdmin: response.user.is_platform_admin === true,
  }
}

/**
 * Exchanges a refresh token, which can be used only once, for new tokens. Returns `undefined` if the server rejects it.
 */
export async function refresh(refreshToken: string): Promise<TokenPair | undefined> {
  const response = await post('refresh', { refresh_token: refreshToken })
  if ([400, 401, 403].includes(response.status)) return
  return tokensOf(await readJson<TokenResponse>(response))
}

/** Revokes a refresh token. */
export async function logout(refreshToken: string): Promise<void> {
  await post('logout', { refresh_token: refreshToken })
}

interface TokenResponse {
  access_token: string
  refresh_token: string
}

function tokensOf(response: TokenResponse): TokenPair {
  return { token: response.access_token, refreshToken: response.refresh_token }
}

async function post(name: string, body: object): Promise<Response> {
  return fetch(apiUrl(`/v1/user-auth/${name}`), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    // The request continues if the tab is closed.
    keepalive: true,
    signal: AbortSignal.timeout(20_000),
  }).catch(throwLostResponse)
}
