import { type AuthStore, type Credentials, isSignedIn } from '@/foundation/session/auth-store'
import { logout, refresh, type TokenPair } from './session-endpoints'
import { signOut } from './sign-out'
import { isTokenUsed, MAX_STORAGE_DELAY, markTokenUsed } from './used-tokens'

/**
 * Renews an expired access token. Requests that fail at the same time share one refresh, and so do all tabs, because a
 * refresh token can be used only once.
 */
export class TokenRefresh {
  #session: AuthStore
  #running = new Map<string, Promise<boolean>>()

  constructor(session: AuthStore) {
    this.#session = session
  }

  /**
   * Renews the tokens after a request with these credentials was rejected, and returns whether it can be repeated with
   * the new ones. If the server rejects the refresh token, the session ends. If the server doesn't respond, nothing
   * changes.
   */
  renew({ token, userId }: Credentials): Promise<boolean> {
    const running = this.#running.get(token)
    if (running) return running
    const result = inOneTabAtATime(() => this.#renew(token, userId)).finally(() => this.#running.delete(token))
    this.#running.set(token, result)
    return result
  }

  async #renew(token: string, userId: string): Promise<boolean> {
    if (await isTokenUsed(this.#current().refreshToken)) await this.#awaitOtherTab(token, MAX_STORAGE_DELAY)
    const isSameUser = (session: Credentials) => session.userId === userId && isSignedIn(session)
    const before = this.#current()
    if (!isSameUser(before)) return false
    if (before.token !== token) return true
    // A paired device can be signed in without tokens.
    if (!token) return false
    const tokens = await this.#request(before.refreshToken)
    if (tokens === 'no response') return false
    // Another tab may have used or revoked the refresh token, and its result may not have arrived here yet.
    if (!tokens || (await isTokenUsed(before.refreshToken))) await this.#awaitOtherTab(token)

    const now = this.#current()
    if (now.authGeneration !== before.authGeneration) {
      // The session has ended or changed since the request, so the new tokens must not be used.
      if (tokens) void logout(tokens.refreshToken).catch(() => {})
      return isSameUser(now)
    }
    if (!tokens) {
      now.expire()
      return false
    }
    now.replaceTokens(tokens)
    if (await isTokenUsed(before.refreshToken)) {
      // Another tab has signed out while the tokens were being stored.
      await signOut(this.#session)
      return false
    }
    await markTokenUsed(before.refreshToken)
    return true
  }

  async #request(refreshToken: string): Promise<TokenPair | undefined | 'no response'> {
    if (!refreshToken) return
    return refresh(refreshToken).catch(() => 'no response' as const)
  }

  /** The session, with the latest changes of other tabs. */
  #current() {
    this.#session.getState().syncFromStorage()
    return this.#session.getState()
  }

  /** Waits until another tab's change of the session arrives here. */
  #awaitOtherTab(token: string, timeout = 2000): Promise<void> {
    return new Promise((resolve) => {
      const end = () => {
        clearTimeout(timer)
        window.removeEventListener('storage', check)
        resolve()
      }
      const check = () => {
        if (this.#current().token !== token) end()
      }
      // No polling: timers are slow in a hidden tab, and the other tabs wait for its lock.
      const timer = setTimeout(end, timeout)
      window.addEventListener('storage', check)
      check()
    })
  }
}

/**
 * Runs `work` in one tab at a time. Browsers have no locks on insecure pages or if storage is disabled. Tabs may then
 * refresh at the same time, which `#awaitOtherTab` handles.
 */
async function inOneTabAtATime<T>(work: () => Promise<T>): Promise<T> {
  let running: Promise<T> | undefined
  const start = () => {
    running = work()
    return running
  }
  await navigator.locks?.request('tavelmir:refresh', start).catch(() => {})
  return running ?? start()
}
