import { type AuthStore, type Credentials, isStorable } from '@/foundation/session/auth-store'
import { logout, refresh, type TokenPair } from './session-endpoints'
import { signOut } from './sign-out'
import { isUsed, LONGEST_DELAY, markUsed } from './used-tokens'

/**
 * Gets new tokens when the access token has expired: once for any number of requests that find out together, and
 * once for all tabs, since a refresh token works only once.
 */
export class TokenRefresh {
  #session: AuthStore
  #running = new Map<string, Promise<boolean>>()

  constructor(session: AuthStore) {
    this.#session = session
  }

  /**
   * Whether a request that was refused with these credentials may be repeated with those now in the session.
   * A refused refresh ends the session; one without an answer leaves it as it is.
   */
  renew({ token, userId }: Credentials): Promise<boolean> {
    const running = this.#running.get(token)
    if (running) return running
    const result = acrossTabs(() => this.#renew(token, userId)).finally(() => this.#running.delete(token))
    this.#running.set(token, result)
    return result
  }

  async #renew(token: string, userId: string): Promise<boolean> {
    if (await isUsed(this.#current().refreshToken)) await this.#awaitOtherTab(token, LONGEST_DELAY)
    const isStillIn = (session: Credentials) => session.userId === userId && isStorable(session)
    const before = this.#current()
    if (!isStillIn(before)) return false
    if (before.token !== token) return true
    // Nobody is signed in, or a paired device without tokens.
    if (!token) return false
    const tokens = await this.#request(before.refreshToken)
    if (tokens === 'unanswered') return false
    // Another tab may have used the refresh token, or signed out with it, and this one doesn't know yet.
    if (!tokens || (await isUsed(before.refreshToken))) await this.#awaitOtherTab(token)

    const now = this.#current()
    if (now.authGeneration !== before.authGeneration) {
      // The session ended or changed meanwhile: nobody may use these tokens any more.
      if (tokens) void logout(tokens.refreshToken).catch(() => {})
      return isStillIn(now)
    }
    if (!tokens) {
      now.expire()
      return false
    }
    now.replaceTokens(tokens)
    if (await isUsed(before.refreshToken)) {
      // Signed out while these tokens were being stored.
      await signOut(this.#session)
      return false
    }
    await markUsed(before.refreshToken)
    return true
  }

  async #request(refreshToken: string): Promise<TokenPair | undefined | 'unanswered'> {
    if (!refreshToken) return
    return refresh(refreshToken).catch(() => 'unanswered' as const)
  }

  /** The session as the last tab left it. */
  #current() {
    this.#session.getState().readStored()
    return this.#session.getState()
  }

  /** Gives the storage time to bring what another tab has made of this session. */
  #awaitOtherTab(token: string, atMost = 2000): Promise<void> {
    return new Promise((resolve) => {
      const end = () => {
        clearTimeout(timer)
        window.removeEventListener('storage', look)
        resolve()
      }
      const look = () => {
        if (this.#current().token !== token) end()
      }
      // No asking again and again: the timers of a hidden tab are slow, and the others wait for its lock.
      const timer = setTimeout(end, atMost)
      window.addEventListener('storage', look)
      look()
    })
  }
}

/**
 * Browsers offer locks on secure pages only, and none where they forbid storage; there tabs may meet, which
 * `awaitOtherTab` makes good.
 */
async function acrossTabs<T>(work: () => Promise<T>): Promise<T> {
  let running: Promise<T> | undefined
  const start = () => {
    running = work()
    return running
  }
  await navigator.locks?.request('tavelmir:refresh', start).catch(() => {})
  return running ?? start()
}
