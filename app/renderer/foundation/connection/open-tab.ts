import { vi } from 'vitest'
import { WebSocket } from 'ws'
import { type Credentials, createAuthStore } from '@/foundation/session/auth-store'
// biome-ignore lint/style/noRestrictedImports: tests alone see both sides, and the backend lies outside the dashboard
import { LocalBackend } from '../../../../backend/server'
import { followSession } from './follow-session'
import { GatewayClient } from './gateway-client'
import { HttpClient } from './http-client'
import { TokenRefresh } from './token-refresh'

export type Backend = LocalBackend

/** For tests: a real backend, with this process in the place of a browser that got its page from there. */
export async function startBackend(): Promise<LocalBackend> {
  const backend = await LocalBackend.start()
  vi.stubGlobal('location', new URL(backend.url))
  vi.stubGlobal('WebSocket', BrowserSocket)
  vi.stubGlobal('navigator', {})
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('document', Object.assign(new EventTarget(), { hidden: false }))
  return backend
}

/** A browser tells of a failed socket by its end alone; here an unheard error would end the process. */
class BrowserSocket extends WebSocket {
  constructor(address: string) {
    super(address)
    this.on('error', () => {})
  }
}

/** For tests: the storage that the tabs of one browser share. */
export class SharedStorage implements Storage {
  #items = new Map<string, string>();
  [name: string]: unknown

  get length() {
    return this.#items.size
  }
  key = (index: number) => [...this.#items.keys()][index] ?? null
  getItem = (key: string) => this.#items.get(key) ?? null
  setItem = (key: string, value: string) => void this.#items.set(key, value)
  removeItem = (key: string) => void this.#items.delete(key)
  clear = () => this.#items.clear()
}

/** For tests: one tab with its session and both clients, over a storage of its own or a shared one. */
export function openTab(storage: Storage = new SharedStorage()) {
  const session = createAuthStore(storage)
  const tokens = new TokenRefresh(session)
  const http = new HttpClient(session, tokens, () => 'en')
  const ws = new GatewayClient(session, tokens, () => 'en')
  return { session, http, ws, follow: () => followSession(session, ws) }
}

export function credentialsOf(backend: LocalBackend, account = 'owner'): Credentials {
  const { access_token, refresh_token, user } = backend.accounts.login(`${account}@example.com`, 'demo')
  return {
    token: access_token,
    refreshToken: refresh_token,
    userId: user.id,
    senderID: '',
    isPlatformAdmin: user.is_platform_admin,
  }
}
