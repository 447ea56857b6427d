import { vi } from 'vitest'
import { WebSocket } from 'ws'
import { type Credentials, createAuthStore } from '@/foundation/session/auth-store'
// biome-ignore lint/style/noRestrictedImports: only tests may import the backend, which is outside of the dashboard's folder
import { LocalBackend } from '../../../../backend/server'
import { connectWithSession } from '../connection/connect-with-session'
import { GatewayClient } from '../connection/gateway-client'
import { HttpClient } from '../connection/http-client'
import { TokenRefresh } from '../connection/token-refresh'

export type Backend = LocalBackend

/** Starts a real backend, and replaces the globals of a browser that has loaded its page from there. */
export async function startBackend(): Promise<LocalBackend> {
  const backend = await LocalBackend.start()
  vi.stubGlobal('location', new URL(backend.url))
  vi.stubGlobal('WebSocket', BrowserSocket)
  vi.stubGlobal('navigator', {})
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('document', Object.assign(new EventTarget(), { hidden: false }))
  return backend
}

/**
 * A browser reports a failed socket only by its `close` event. Here an `error` event without a listener would end the
 * process.
 */
class BrowserSocket extends WebSocket {
  constructor(url: string) {
    super(url)
    this.on('error', () => {})
  }
}

/** The browser's storage as seen by one tab. Changes by other tabs arrive a little later. */
export class SharedStorage implements Storage {
  #items = new Map<string, string>()
  #others: SharedStorage[] = [];
  [name: string]: unknown

  /** The same storage for a second tab. */
  inOtherTab(): SharedStorage {
    const other = new SharedStorage()
    other.#items = new Map(this.#items)
    other.#others = [this]
    this.#others.push(other)
    return other
  }

  get length() {
    return this.#items.size
  }
  key = (index: number) => [...this.#items.keys()][index] ?? null
  getItem = (key: string) => this.#items.get(key) ?? null
  setItem = (key: string, value: string) => this.#change(key, (items) => items.set(key, value))
  removeItem = (key: string) => this.#change(key, (items) => items.delete(key))
  clear = () => this.#change(null, (items) => items.clear())

  #change(key: string | null, change: (items: Map<string, string>) => void) {
    change(this.#items)
    if (this.#others.length === 0) return
    setTimeout(() => {
      for (const other of this.#others) change(other.#items)
      window.dispatchEvent(Object.assign(new Event('storage'), { key }))
    }, 30)
  }
}

/** Simulates a tab with its own session and clients. For several tabs of one browser, pass a shared storage. */
export function openTab(storage: Storage = new SharedStorage(), ofTab: Storage = new SharedStorage()) {
  const session = createAuthStore(storage, ofTab)
  const tokens = new TokenRefresh(session)
  const http = new HttpClient(session, tokens, () => 'en')
  const ws = new GatewayClient(session, tokens, () => 'en')
  return { session, http, ws, follow: () => connectWithSession(session, ws) }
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
